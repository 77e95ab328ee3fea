/*
 * Checks run-time reflection on three small classes: finding a class by name, making and filling
 * an instance, calling methods by name and reading values by a textual path. Macros at namespace
 * scope register the classes and open some members to paths; the tests then go through ClassInfo,
 * CallByName, OverloadByCount and ReadPath. The void methods append to the string calls, so a test
 * tells from its text which overload ran and with what.
 */
#include <gtest/gtest.h>

#include "platform/base/Log.h"
#include "platform/reflect/Class.h"
#include "platform/reflect/ValuePath.h"

namespace {

class Popup : public Reflected {
public:
    CLASS(Popup, Reflected)
    FIELDS(title)
    METHODS(Show, Close)
    void Show() { calls += "Show() "; }
    void Close() { calls += "Close() "; }

    std::string title, calls;
};

class Shop : public Popup {
public:
    CLASS(Shop, Popup)
    FIELDS(price)
    static void DescribeMethods(MethodList& list) {
        // Listed by hand, since Show is overloaded and With names the parameter types that pick
        // one version. The Show without parameters comes from Popup and stays callable through a
        // Shop.
        list.Add("Show", With<int>(&Shop::Show), "price");
        list.Add("Show", With<std::string>(&Shop::Show), "item");
        list.Add("Show", With<std::string, Variant, bool>(&Shop::Show), "item");
        list.Add("Buy", &Shop::Buy);
        list.Add("Follow", &Shop::Follow);
    }
    void Show(int price) { calls += "Show(int " + std::to_string(price) + ") "; }
    void Show(std::string item) { calls += "Show(text " + item + ") "; }
    void Show(std::string item, Variant extra, bool sale) {
        calls += "Show(" + item + "," + extra.ToString() + "," + (sale ? "sale) " : ") ");
    }
    void Buy(int) { calls += "Buy "; }
    void Follow(Popup* other) { calls += "Follow " + other->ClassName() + " "; }

    // With price 3, a count of 4 and a discount of 0.5 this gives 3 * 4 * 0.5, written "4 for 6".
    // It is readable by path but not in the method list, so CallByName does not find it.
    std::string Offer(int count, double discount) const {
        return std::to_string(count) + " for " + ToString(price * count * (1 - discount));
    }
    Ref<Popup> Parent() const { return parent; }

    int price = 3;
    Ref<Popup> parent;
};

REGISTER_CLASS(Popup)
REGISTER_CLASS(Shop)
READABLE(Popup, title)
READABLE(Shop, price, Offer, Parent)

TEST(Class, IsKnownByNameWithWhatItInherits) {
    const ClassInfo* shop = ClassInfo::Find("Shop");
    ASSERT_EQ(shop, &Shop::StaticClass());
    EXPECT_TRUE(shop->IsA(Popup::StaticClass()));
    EXPECT_FALSE(Popup::StaticClass().IsA(*shop));
    EXPECT_EQ(ClassInfo::Find("Market"), nullptr);

    // The unique_ptr owns what create() returns. start() gives the address that the record's
    // fields are written to, and the record of Shop includes the inherited title.
    std::unique_ptr<Reflected> made(shop->create());
    ReadJson(std::string_view(R"({"title":"Fruit","price":4})"),
             TypeInfo{.kind = TypeInfo::Kind::Record, .record = shop->record}, shop->start(made.get()));
    EXPECT_EQ(static_cast<Shop&>(*made).title, "Fruit");
    EXPECT_EQ(static_cast<Shop&>(*made).price, 4);
}

TEST(CallByName, PicksTheOverloadByItsArgument) {
    Popup popup;
    struct Case {
        const char* method;
        Variant argument;
        const char* called;
    };
    // Null picks the version without parameters. Close has just that one, so the 5 is dropped. Buy
    // has no version for text or null: nothing runs, yet CallByName returns true because the name
    // is known.
    const Case cases[] = {
        {"Show", 5, "Show(int 5) "},
        {"Show", "pear", "Show(text pear) "},
        {"Show", {}, "Show() "},
        {"Show", 2.5, "Show() "},  // no overload for it, so the one without parameters
        {"Close", 5, "Close() "},
        {"Buy", "pear", ""},
        {"Buy", {}, ""},
        {"Follow", &popup, "Follow Popup "},
    };
    for (const Case& c : cases) {
        Shop shop;
        EXPECT_TRUE(CallByName(shop, c.method, c.argument));
        EXPECT_EQ(shop.calls, c.called) << c.method << " " << c.argument.ToString();
    }
    Shop shop;
    EXPECT_FALSE(CallByName(shop, "Offer", 5)) << "it is not in the list";
}

TEST(CallByName, OverloadsCanBePickedByTheNumberOfArguments) {
    // The index is the number of arguments, the value the parameters of the overload found. No
    // Show takes two, so the next larger one with three is picked; four are more than any takes,
    // and the largest stays.
    const size_t parameters[] = {0, 1, 1, 3, 3};
    for (size_t count = 0; count <= 4; ++count)
        EXPECT_EQ(OverloadByCount(Shop::StaticClass(), "Show", count)->parameters.size(), parameters[count]);

    Shop shop;
    const MethodInfo* overload = OverloadByCount(shop.GetClass(), "Show", 3);
    EXPECT_EQ(overload->firstParameter, "item");
    overload->call(&shop, {"pear", {}, true});
    EXPECT_EQ(shop.calls, "Show(pear,,sale) ");
}

class Notice : public Popup {
public:
    CLASS(Notice, Popup)
    METHODS(Show)
    void Show(double seconds, Action callback) {
        calls += ToString(seconds);
        callback();
    }
};
REGISTER_CLASS(Notice)

TEST(CallByName, TakesAnyNumberAndLambdaButNothingElse) {
    Notice notice;
    const MethodInfo* show = OverloadByCount(notice.GetClass(), "Show", 2);
    // The int 5 becomes the double parameter and the lambda an Action. Text in place of the number
    // throws before Show runs, so calls stays as it was.
    show->call(&notice, {5, [&] { notice.calls += " called"; }});
    EXPECT_EQ(notice.calls, "5 called");
    EXPECT_THROW(show->call(&notice, {"soon", {}}), std::runtime_error);
    EXPECT_EQ(notice.calls, "5 called");
}

TEST(ValuePath, ReadsOnlyWhatTypesOffer) {
    Shop shop, parent;
    shop.parent = &parent;
    parent.title = "Market";
    struct Case {
        const char *path, *value;
    };
    // A method without parameters is read with or without parentheses. The parent has no parent of
    // its own, so reading on from there gives null, without an error.
    const Case good[] = {{"price", "3"},
                         {"Offer(4, 0.5)", "4 for 6"},
                         {"Parent().title", "Market"},
                         {"Parent.Parent", ""},
                         {"Parent.Parent.title", ""}};
    Log::Clear();
    for (const Case& c : good) EXPECT_EQ(ReadPath(&shop, c.path).ToString(), c.value) << c.path;
    EXPECT_EQ(Log::CountErrors(), 0);

    // These fail by a member that is not opened, wrong arguments, misplaced parentheses, a member
    // of a number or an empty path. The log is cleared before each, so the count belongs to one
    // path.
    for (const char* path :
         {"calls", "Buy(1)", "Offer(4)", "Offer(x, y)", "Offer(4, 0.5", "Offer)4(", "price.size", ""}) {
        Log::Clear();
        EXPECT_TRUE(ReadPath(&shop, path).IsNull()) << path;
        EXPECT_EQ(Log::CountErrors(), 1) << path;
    }
}

}  // namespace
