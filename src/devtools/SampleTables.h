#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "core/util/Util.h"

// Three small tables as a generator writes them from spreadsheets, for tools and tests to try things with.
namespace DataTypes {

struct Assets {
    std::string id, value;
};
struct Chapters {
    std::string iD, name;
    int unlockTime = 0;
};
struct LocalizationMainMenu {
    std::string id, eng;
};

// Its rows are found by their first column, which must be written exactly like this.
template <class Row, std::string Row::*key>
struct Sheet {
    std::string updated;  // when it was generated
    std::vector<std::string> labels;
    std::vector<Row> rows;

    int Length() const { return int(rows.size()); }
    const Row& operator[](int place) const { return rows.at(size_t(place)); }
    const Row* Find(std::string_view name) const {  // null when there is no such row
        auto found = std::ranges::find(rows, name, key);
        return found == rows.end() ? nullptr : &*found;
    }
    bool ContainsKey(std::string_view name) const { return Find(name); }
    const std::vector<Row>& ToArray() const { return rows; }
    const Row& Random() const { return (*this)[Util::Random(0, Length())]; }

    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }
};

// Init writes the rows anew. Each row has a name of its own, too.
struct SheetAssets : Sheet<Assets, &Assets::id> {
    SheetAssets();
    void Init();
    const Assets& uRL() const { return rows[0]; }
};
struct SheetChapters : Sheet<Chapters, &Chapters::iD> {
    SheetChapters();
    void Init();
    const Chapters& s01e01c01() const { return rows[0]; }
};
struct SheetLocalizationMainMenu : Sheet<LocalizationMainMenu, &LocalizationMainMenu::id> {
    SheetLocalizationMainMenu();
    void Init();
    const LocalizationMainMenu& buttonMainMenu_0() const { return rows[0]; }
    const LocalizationMainMenu& buttonMainMenu_1() const { return rows[1]; }
    const LocalizationMainMenu& buttonMainMenu_2() const { return rows[2]; }
    const LocalizationMainMenu& buttonMainMenu_3() const { return rows[3]; }
    const LocalizationMainMenu& buttonMainMenu_4() const { return rows[4]; }
    const LocalizationMainMenu& buttonMainMenu_5() const { return rows[5]; }
    const LocalizationMainMenu& buttonMainMenu_6() const { return rows[6]; }
    const LocalizationMainMenu& buttonMainMenu_7() const { return rows[7]; }
    const LocalizationMainMenu& buttonMainMenu_8() const { return rows[8]; }
    const LocalizationMainMenu& buttonMainMenu_9() const { return rows[9]; }
};

}  // namespace DataTypes

struct Data {
    static DataTypes::SheetAssets assets;
    static DataTypes::SheetChapters chapters;
    static DataTypes::SheetLocalizationMainMenu localizationMainMenu;
};
