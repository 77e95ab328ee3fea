/*
 * Registers the component class; its work is done in OnEnable.
 */
#include "core/engine/DontDestroyOnLoadExtension.h"

REGISTER_CLASS(DontDestroyOnLoadExtension)
