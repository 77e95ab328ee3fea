/*
 * Fills three static tables with fixed rows. Each constructor passes the time stamp and the column
 * labels to the base with no rows yet, and Init then assigns them all, so calling it again
 * replaces the rows and doesn't add to them.
 */
#include "devtools/SampleTables.h"

namespace DataTypes {

static constexpr const char* Updated = "2017-12-04 13:29:12";

SheetAssets::SheetAssets() : Sheet{Updated, {"id", "value"}, {}} {
    Init();
}

void SheetAssets::Init() {
    rows = {{"URL", "http://localhost/fb/KEV/AssetBundles/"}};
}

SheetChapters::SheetChapters() : Sheet{Updated, {"ID", "Name", "UnlockTime"}, {}} {
    Init();
}

void SheetChapters::Init() {
    rows = {{"s01e01c01", "The Begining", 100}};
}

SheetLocalizationMainMenu::SheetLocalizationMainMenu() : Sheet{Updated, {"id", "eng"}, {}} {
    Init();
}

void SheetLocalizationMainMenu::Init() {
    // The order matters: the named accessors go by position, so buttonMainMenu_3 returns rows[3]
    // whatever its id says.
    rows = {{"buttonMainMenu_0", "EPISODE OVERVIEW"},
            {"buttonMainMenu_1", "BONUS EPISODES"},
            {"buttonMainMenu_2", "CONTINUE STORY"},
            {"buttonMainMenu_3", "CHALLENGE MODE"},
            {"buttonMainMenu_4", "MARATHON MODE"},
            {"buttonMainMenu_5", "SPECIAL OFFERS"},
            {"buttonMainMenu_6", "EVENTS"},
            {"buttonMainMenu_7", "CHARACTER AWARDS"},
            {"buttonMainMenu_8", "CHARACTER GALLERY"},
            {"buttonMainMenu_9", "OTTILIE’S LAMP"}};
}

}  // namespace DataTypes

// Built during static initialization, so static initializers in other source files can't rely on
// them.
DataTypes::SheetAssets Data::assets;
DataTypes::SheetChapters Data::chapters;
DataTypes::SheetLocalizationMainMenu Data::localizationMainMenu;
