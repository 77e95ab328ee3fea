#pragma once

#include "platform/app/Application.h"
#include "ui/localization/TableLocalizationManager.h"

inline void ShowGameVersion(Text* text) {
    G::TableLocalization()->SetStringFormat(
        text, {"String-UI-Loading", "version : {0}", {PlainText(Application::Version())}});
}
