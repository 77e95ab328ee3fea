/*
 * Checks how the Invoker reads a value from a text path such as "Market.Find(1).Name". The types
 * below are a small model made readable by name, with Market registered as a root beside the
 * game's own. A path starts at a root, and each further part is read from the result of the one
 * before; arguments may be paths themselves. Unreadable paths log an error and give a null value.
 */
#include "core/util/Invoker.h"

#include "support/TestGame.h"

namespace {

ENUM(Fruit, Apple, Pear)

struct Stall {
    std::string Name;
    double Price = 0;
    FIELDS(Name, Price)
};

// Like most models: a plain class that one has and others point to.
class Owner {
public:
    explicit Owner(std::string name) : name(std::move(name)) {}
    // As it can't be copied, a path has to pass through it by reference or pointer.
    Owner(const Owner&) = delete;
    std::string Name() const { return name; }

private:
    std::string name;
};

class Market : public RefTarget {
public:
    int Visitors = 12;
    bool IsOpen() const { return true; }
    int Count(Fruit fruit, int days) const { return fruit == Fruit::Pear ? 10 * days : days; }
    int CountIf(bool open) const { return open ? 1 : 0; }
    const Owner& GetOwner() const { return owner; }
    Owner* GetTenant(bool known) const { return known ? &owner : nullptr; }
    double Half(double value) const { return value / 2; }
    // Nobody else holds the new Stall, so it must be kept alive until the next part of the path
    // has been read from it.
    std::shared_ptr<Stall> Find(int place) const {
        return place == 1 ? std::make_shared<Stall>(Stall{"Corner", 2.5}) : nullptr;
    }

private:
    mutable Owner owner{"Ana"};
};

Market market;

// Only what is listed here can be read by name. The accessor below registers the root during
// static initialisation, before any test runs.
READABLE(Stall, Name, Price)
READABLE(Owner, Name)
READABLE(Market, Visitors, IsOpen, Count, CountIf, Half, Find, GetOwner, GetTenant)
const bool isMarketKnown = Invoker::AddAccessor("Market", [] { return Variant(&market); });

TEST(Invoker, ReadsPathsFromTheGame) {
    TestGame game;
    struct Case {
        const char *path, *value;
    };
    // Inner paths are read first: Find(1).Price is 2.5, whose half is 1.25, and Count(Apple, 4) is
    // 4, which makes Count(Pear, 4) 40. Spaces around names and empty brackets change nothing.
    const Case cases[] = {
        {"Market.Visitors", "12"},
        {"Player.Exp", "0"},
        {"Chapter.CurrentChapter.ID", ""},
        {" Market . IsOpen( ) ", "True"},
        {"Market.Count(Pear, 3)", "30"},
        {"Market.Half(0.5)", "0.25"},
        {"Market.Find(1).Name", "Corner"},
        {"Market.Find(2).Name", ""},  // no such stall: nothing, but no error either
        {"Market.GetOwner.Name", "Ana"},
        {"Market.GetTenant(true).Name", "Ana"},
        {"Market.GetTenant(false).Name", ""},
        {"Market.Half(Market.Find(1).Price)", "1.25"},
        {"Market.Count(Pear, Market.Count(Apple, 4))", "40"},
        {"Market.CountIf(Market.IsOpen)", "1"},
    };
    for (const Case& c : cases) EXPECT_EQ(Invoker::Invoke(c.path).ToString(), c.value) << c.path;
}

TEST(Invoker, SaysWhatAValueWasReadFrom) {
    Variant owner;
    Invoker::Invoke("Market.Find(1).Price", owner);
    EXPECT_EQ(owner.ToString(), R"({"Name":"Corner","Price":2.5})");
    EXPECT_EQ(Invoker::processExpression("Price", owner).ToString(), "2.5");
    // A root is read from no object, so the owner left by the earlier call has to be cleared.
    Invoker::Invoke("Market", owner);
    EXPECT_TRUE(owner.IsNull());
}

TEST(Invoker, UnreadablePathsGiveNothing) {
    TestGame game;
    struct Case {
        const char *path, *error;
    };
    // The number of arguments is part of the lookup, so Count(3) is not found. Nothing in the
    // middle of a path is no error, but as an argument it is. "Market)Visitors(" has as many
    // closing as opening brackets, so their order matters too.
    const Case cases[] = {
        {"Market.Close(1,2).Name", "No method 'Close(1,2)' found in object 'Market'"},
        {"Bank.Money", "No method 'Bank()' found in object 'G'"},
        {"Market.Count(3)", "No method 'Count(3)' found"},
        {"Market.Visitors.Age", "No method 'Age()' found"},
        {"(Market).Visitors", "No method '(Market)' found"},
        {"", "No method '()' found"},
        {"Market.Count(Plum, 3)", "Plum"},
        {"Market.Half(Market.Find(2).Price)", "is none"},
        {"Market.Count(Pear, 3", "brackets"},
        {"Market)Visitors(", "brackets"},
        {"Market.Half(1)(2)", "brackets"},
    };
    for (const Case& c : cases) {
        game.ExpectError(c.error);
        EXPECT_TRUE(Invoker::Invoke(c.path).IsNull()) << c.path;
    }
    // These brackets are balanced, so only the limit on length can refuse the 1.3 million
    // characters.
    std::string endless;
    for (int i = 0; i < 100000; ++i) endless += "Market.Half(";
    game.ExpectError("too long");
    EXPECT_TRUE(Invoker::Invoke(endless + std::string(100000, ')')).IsNull());
}

}  // namespace
