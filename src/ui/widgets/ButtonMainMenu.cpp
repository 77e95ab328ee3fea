/*
 * Registers ButtonMainMenu, which holds two icons and a label but no behaviour.
 */
#include "ui/widgets/ButtonMainMenu.h"

REGISTER_CLASS(ButtonMainMenu)
