/*
 * Registers UIImage with the platform; its behaviour is all inline.
 */
#include "ui/widgets/UIImage.h"

REGISTER_CLASS(UIImage)
