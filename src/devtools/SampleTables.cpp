#include "devtools/SampleTables.h"

static constexpr const char* Updated = "2017-12-04 13:29:12";

const DataTypes::SheetAssets Data::assets{
    Updated, {"id", "value"}, {{"URL", "http://localhost/fb/KEV/AssetBundles/"}}};

const DataTypes::SheetChapters Data::chapters{
    Updated, {"ID", "Name", "UnlockTime"}, {{"s01e01c01", "The Begining", 100}}};

const DataTypes::SheetLocalizationMainMenu Data::localizationMainMenu{
    Updated,
    {"id", "eng"},
    {{"buttonMainMenu_0", "EPISODE OVERVIEW"},
     {"buttonMainMenu_1", "BONUS EPISODES"},
     {"buttonMainMenu_2", "CONTINUE STORY"},
     {"buttonMainMenu_3", "CHALLENGE MODE"},
     {"buttonMainMenu_4", "MARATHON MODE"},
     {"buttonMainMenu_5", "SPECIAL OFFERS"},
     {"buttonMainMenu_6", "EVENTS"},
     {"buttonMainMenu_7", "CHARACTER AWARDS"},
     {"buttonMainMenu_8", "CHARACTER GALLERY"},
     {"buttonMainMenu_9", "CREDITS"}}};
