#include "menus/popups/PopupData.h"

std::string PopupData::ToText() const {
    return "PopupData #######\nType : " + EnumName(type) + "\nTitle : " + sTitle +
           "\nDescription : " + sDescription;
}
