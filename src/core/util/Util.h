#pragma once

#include "core/util/EnumUtil.h"
#include "core/util/FileUtil.h"
#include "core/util/ListUtil.h"
#include "core/util/ResourcePaths.h"
#include "core/util/TextUtil.h"
#include "core/util/TimeUtil.h"
#include "platform/reflect/Json.h"

class Graphic;

// Small services for every part of the game, called as Util::CopyFile(...) and declared by topic. Texts and
// times are reached through GameUtil as well. Where Files, ReadJson or WriteJson do the same, call those.
class Util : public TextUtil,        // checking, cleaning, taking apart
             public TimeUtil,        // dates and lengths of time, as texts and numbers
             public ListUtil,        // looking up, picking, making lists of others
             public EnumUtil,        // values by name
             public FileUtil,        // copies that wait for the web; folders; screenshots
             public ResourcePaths {  // where downloaded files lie, and their keys
public:
    static int Random(int min, int max) { return ::Random::Shared().Range(min, max); }  // min..max-1
    static bool Roll(int percent) { return Random(0, 100) < percent; }

    template <class T>
    static T ParseJSON(std::string_view text) {
        return ReadJson<T>(text);
    }
    template <class T>
    static std::string ToJSON(const T& record) {
        return WriteJson(record);
    }
    template <class T>
    static std::string ToJSON(const std::vector<T>& list) {  // {"array":[...]}; empty for an empty list
        return WriteJsonArray(list);
    }

    // The field of this name in a record; null unless there is one of this type.
    template <class T, class Record>
    static const T* GetFieldByString(std::string_view name, const Record& record) {
        const FieldInfo* field = RecordOf<Record>().Find(name);
        return field && field->type == &TypeOf<T>() ? static_cast<const T*>(field->In(&record)) : nullptr;
    }

    template <class Callable, class... Args>
    static void SafeInvoke(const Callable& action, Args&&... args) {
        if (action) action(std::forward<Args>(args)...);
    }

    static void SetAlphaZero(Graphic* image);
    static void SetAlphaOne(Graphic* image);
};
