/*
 * Registers HookLog and holds the log and actions that all its instances share.
 */
#include "support/HookLog.h"

REGISTER_CLASS(HookLog)

std::map<std::string, std::function<void()>> HookLog::actions;
std::string HookLog::lines;
