/*
 * Registers ButtonMenu, which holds a type and a label.
 */
#include "ui/widgets/ButtonMenu.h"

REGISTER_CLASS(ButtonMenu)
