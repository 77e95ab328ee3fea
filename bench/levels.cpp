// How hard the levels of a chapter are, and what upgrades change. A bot plays them at a steady pace, as a
// player does who finds what the level asks for, gives birds their own colour and sends them to the shelf:
//
//     build/bench/levels 1010102                             all regular levels, without upgrades
//     build/bench/levels 1010102 --level 20 --pace 10        one level, or some: 16-20
//     build/bench/levels 1010102 --upgrade all               all upgrades at their highest
//     build/bench/levels 1010102 --upgrade warehouse_cashPerObject=5 --upgrade conveyorBelt=3
//     build/bench/levels 1010103 --purse                     a player who has earned the upgrades
//     build/bench/levels 1010103 --purse --people --plays 12 how many of 12 people win with these
//
// It says for each level whether it is won, after which share of the time, and what it brings. --help has the
// rest. A chapter takes some seconds. The game's log goes to stderr; 2>/dev/null keeps the table alone.

#include <cmath>
#include <cstdio>
#include <cstring>
#include <iostream>

#include "PersonBot.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"

static const char* usage = R"(build/bench/levels CHAPTER [OPTIONS]; with --purse, 0 is every chapter

  --level N or N-M       only these levels, also those of the loop
  --pace SECONDS         for each find (6.5)
  --uneven SHARE         finds take up to this share more or less, at random (0; 0.7 is lively)
  --people               uneven finds, some wrong taps, no saving up: see PersonBot.h
  --seed N               of what is left to chance (1)
  --plays N              plays each level N times, with other seeds, and counts the wins (1)
  --upgrade TYPE=LEVEL   for all upgrades whose type begins so; "all" is all of them, and without a level
                         they are at their highest. Types are those of content/tables/Abilities.json
  --purse                plays from chapter 1 on: the player buys upgrades with what the levels pay, and
                         tries again what is lost. Prints this chapter, or its --level
)";

namespace {

// What the command line left out stays at its default. Zero is no real chapter or level: lastLevel
// 0 means up to the last regular level, firstLevel 0 starts at 1, and chapter 0 with hasPurse
// means every chapter.
struct Arguments {
    int chapter = 0, firstLevel = 0, lastLevel = 0, plays = 1, seed = 1;
    double pace = 6.5, uneven = 0;
    bool hasPurse = false, arePeople = false;
    std::vector<std::pair<std::string, int>> upgrades;
};

// Read with the invariant culture, so that 6.5 means the same whatever language the machine is set
// to. A text that does not parse ends the program through the catch in main.
double Number(const std::string& text) {
    auto number = ParseDouble(text, Culture::Invariant());
    return number ? *number : throw std::runtime_error("'" + text + "' is no number. See --help");
}

int WholeNumber(const std::string& text) {
    auto number = ParseInt(text);
    return number ? *number : throw std::runtime_error("'" + text + "' is no whole number. See --help");
}

Arguments Read(int count, char** words) {
    Arguments read;
    // Moves the caller's own index on, so that the value is not taken for an option in the next
    // round. An option that is the last word throws instead of reading past the end.
    auto next = [&](int& i) {
        if (++i == count) throw std::runtime_error(std::string(words[i - 1]) + " needs a value");
        return std::string(words[i]);
    };
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        if (word == "--level") {
            std::string levels = next(i);
            // For 16-20 the dash is at 2, which gives 16 and 20. For 20 there is none: substr then
            // takes the whole text, and both ends are 20.
            size_t dash = levels.find('-');
            read.firstLevel = read.lastLevel = WholeNumber(levels.substr(0, dash));
            if (dash != levels.npos) read.lastLevel = WholeNumber(levels.substr(dash + 1));
        } else if (word == "--pace") {
            read.pace = Number(next(i));
        } else if (word == "--uneven") {
            read.uneven = Number(next(i));
        } else if (word == "--seed") {
            read.seed = WholeNumber(next(i));
        } else if (word == "--plays") {
            read.plays = WholeNumber(next(i));
        } else if (word == "--upgrade") {
            std::string type = next(i);
            size_t sign = type.find('=');
            // conveyorBelt=3 gives the type conveyorBelt and level 3. Without a sign the whole
            // word is the type, and 99 stands for the highest level.
            int level = sign == type.npos ? 99 : WholeNumber(type.substr(sign + 1));
            read.upgrades.emplace_back(type.substr(0, sign), level);
        } else if (word == "--purse") {
            read.hasPurse = true;
        } else if (word == "--people") {
            read.arePeople = true;
        } else {
            // Whatever is no known option has to be the chapter, so a misspelt option ends in
            // WholeNumber's error. If there are two such numbers, the later one counts.
            read.chapter = WholeNumber(word);
        }
    }
    return read;
}

// The tally of one level over its repeated plays. The two flags are added as 0 or 1.
struct Plays {
    int count = 0, won = 0, withBonus = 0;

    void Add(const LevelBot::Play& play) {
        ++count;
        won += play.isWon;
        withBonus += play.hasBonus;
    }
};

// The wins and bonuses are those of all plays, the other columns those of the one play handed in:
// the last one in PlayChapter, the first try in PlayWithPurse. The row is left without a line
// break, because the callers end it differently.
void Print(int level, const LevelBot::Play& play, const Plays& all) {
    std::string result = all.count > 1 ? Format("{0} of {1}", all.won, all.count)
                         : play.isWon  ? "won"
                                       : "lost";
    std::printf("%3d  %-8s bonus %d  %3.0f %%  cash %5.1f  score %6.0f  %s  %s", level, result.c_str(),
                all.withBonus, play.timeShare * 100, play.cash, play.score, play.star.c_str(),
                play.goals.c_str());
}

// Plays the levels with fixed upgrades. These are set after the chapter is entered and before the
// first level, and stay as they are for the whole table.
void PlayChapter(LevelBot& bot, const Arguments& asked) {
    bot.GoToChapter(asked.chapter);
    for (const auto& [type, level] : asked.upgrades) bot.SetUpgrades(type, level);
    int levelsWon = 0, levels = 0;
    double timeShares = 0;
    // Levels of the loop, beyond the regular ones, are played only if --level names them.
    int last = asked.lastLevel ? asked.lastLevel : RegularLevels(asked.chapter);
    for (int level = std::max(asked.firstLevel, 1); level <= last; ++level, ++levels) {
        Plays plays;
        LevelBot::Play play;
        for (int i = 0; i < asked.plays; ++i) {
            // Seeded anew for each play, so that a level draws the same chances whether it is
            // played alone or after others. With seed 1, level 20 gets 1020 and then 2020; no two
            // plays share a seed as long as level numbers stay below 1000.
            Random::Seed(uint64_t(asked.seed + i) * 1000 + uint64_t(level));
            play = bot.PlayLevel(level);
            plays.Add(play);
        }
        // Won means more than half of the plays: 7 of 12 count, 6 of 12 do not. With a single play
        // it is simply whether that one was won.
        levelsWon += plays.won * 2 > asked.plays;
        timeShares += play.timeShare;
        Print(level, play, plays);
        std::printf("\n");
        // Shows each row as soon as it is played, also when the output goes into a pipe or file.
        std::fflush(stdout);
    }
    std::printf("won %d of %d levels, in %.0f %% of the time\n", levelsWon, levels,
                timeShares * 100 / levels);
}

// They bring no money.
void PlayOn(LevelBot& bot, int level, Plays& plays, int count) {
    // Counts on from the plays already in the tally: with the first try in it and a count of 12,
    // eleven follow, and with a count of 1 none. The money is put back afterwards, or these extra
    // plays would pay for upgrades.
    double money = bot.Money();
    while (plays.count < count) plays.Add(bot.PlayLevel(level));
    G::Player().Save().Money = money;
}

// Who never gets through a level goes on after this many tries, as if it had been won.
constexpr int MaxTries = 5;

// Here the levels hang together, since what one pays buys the upgrades for the next. So chance is
// seeded once for the whole run, and the chapters before the one asked for are played too.
void PlayWithPurse(LevelBot& bot, const Arguments& asked) {
    Random::Seed(uint64_t(asked.seed));
    for (int chapter : bot.ChaptersWithLevels()) {
        // Relies on the chapters coming in ascending order: the first one beyond the chapter asked
        // for ends the run.
        if (asked.chapter && chapter > asked.chapter) break;
        bool isAsked = !asked.chapter || chapter == asked.chapter;
        bot.GoToChapter(chapter);
        int levels = RegularLevels(chapter);
        if (isAsked) levels = std::max(levels, asked.lastLevel);  // the loop follows
        int firstTries = 0, longest = 0, saving = 0, wishless = 0;
        double earned = 0;
        for (int level = 1; level <= levels; ++level) {
            std::string bought = bot.BuyUpgrades();
            bool hasWish = bot.NextPrice() > 0;
            wishless += !hasWish;
            // Counts the levels in a row before which nothing was bought although something was
            // wanted. If that is so before levels 3, 4 and 5 and a purchase comes before 6, the
            // count goes 1, 2, 3, 0 and longest keeps 3. Having no wish also sets it back.
            saving = bought.empty() && hasWish ? saving + 1 : 0;
            longest = std::max(longest, saving);
            // Taken after the purchases, so that the difference later is what the tries brought
            // in, not reduced by what was spent.
            double before = bot.Money();
            // The first try is kept apart, because the table and the count of first wins are about
            // it, while play is overwritten by each further try.
            LevelBot::Play first = bot.PlayLevel(level), play = first;
            int tries = 1;
            for (; !play.isWon && tries < MaxTries; ++tries) play = bot.PlayLevel(level);
            if (!play.isWon) bot.Complete(level);
            firstTries += first.isWon;
            earned += bot.Money() - before;
            bool isShown = !asked.lastLevel || (asked.firstLevel <= level && level <= asked.lastLevel);
            // Only the printing and the extra plays are skipped. The level has already been
            // counted in the chapter's totals above.
            if (!isAsked || !isShown) continue;
            Plays plays;
            plays.Add(first);
            PlayOn(bot, level, plays, asked.plays);
            Print(level, first, plays);
            // PlayOn has restored the money by now, so the amount earned is still that of the
            // tries alone.
            std::printf("\n       %s%stries %d, earned %.0f, has %.0f; owns %.0f %%, next costs %.0f\n",
                        bought.empty() ? "" : "bought ", bought.c_str(), tries, bot.Money() - before,
                        bot.Money(), bot.OwnedShare() * 100, bot.NextPrice());
            std::fflush(stdout);
        }
        std::printf(
            "%d: won %d of %d at the first try, earned %.0f, owns %.0f %% of the upgrades; saved for up "
            "to %d levels, had no wish before %d\n",
            chapter, firstTries, levels, earned, bot.OwnedShare() * 100, longest, wishless);
    }
}

}  // namespace

int main(int count, char** words) {
    // The count is tested first, because without arguments there is no word to compare. Both cases
    // print the usage, but only the missing chapter returns 1 as a failure.
    if (count < 2 || !std::strcmp(words[1], "--help")) {
        std::cout << usage;
        return count < 2;
    }
    // Lives outside the try block, so that the cleanup below can tell whether a bot was made. A
    // wrong argument throws in Read before that, and then no folder is removed.
    std::unique_ptr<LevelBot> bot;
    int result = 0;
    try {
        Arguments asked = Read(count, words);
        if (asked.arePeople)
            bot = std::make_unique<PersonBot>(asked.pace);
        else
            bot = std::make_unique<LevelBot>(asked.pace, asked.uneven);
        std::printf(
            "level, won or lost, how often with its bonus, after which share of the time; then what it "
            "brought, and what it asked for\n");
        asked.hasPurse ? PlayWithPurse(*bot, asked) : PlayChapter(*bot, asked);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        result = 1;
    }
    if (bot) std::filesystem::remove_all(Folders::Persistent());  // before, it is a player's own
    // _Exit neither flushes the output nor runs destructors of static objects, so the table has to
    // be written out first.
    std::fflush(stdout);
    std::_Exit(result);
}
