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
    const Row* Find(std::string_view name) const {  // none when there is no such row
        auto found = std::ranges::find(rows, name, key);
        return found == rows.end() ? nullptr : &*found;
    }
    bool ContainsKey(std::string_view name) const { return Find(name); }
    const Row& Random() const { return (*this)[Util::Random(0, Length())]; }

    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }
};
using SheetAssets = Sheet<Assets, &Assets::id>;
using SheetChapters = Sheet<Chapters, &Chapters::iD>;
using SheetLocalizationMainMenu = Sheet<LocalizationMainMenu, &LocalizationMainMenu::id>;

}  // namespace DataTypes

struct Data {
    static const DataTypes::SheetAssets assets;
    static const DataTypes::SheetChapters chapters;
    static const DataTypes::SheetLocalizationMainMenu localizationMainMenu;
};
