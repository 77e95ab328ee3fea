/*
 * Writes the application's version into a text, after a fixed label.
 */
#pragma once

#include "platform/app/Application.h"
#include "ui/localization/TableLocalizationManager.h"

inline void ShowGameVersion(Text* text) {
    TableLocalizationManager::SetPlainText(text, "version : " + Application::Version());
}
