/*
 * Builds the text by which the popup queue compares two notices.
 */
#include "menus/popups/PopupData.h"

std::string PopupData::ToString() const {
    return "PopupData #######\nType : " + EnumName(type) + "\nTitle : " + sTitle +
           "\nDescription : " + sDescription;
}
