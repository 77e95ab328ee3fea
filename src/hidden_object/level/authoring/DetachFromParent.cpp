/*
 * Registers the component, whose Awake in the header clears the parent.
 */
#include "hidden_object/level/authoring/DetachFromParent.h"

REGISTER_CLASS(DetachFromParent)
