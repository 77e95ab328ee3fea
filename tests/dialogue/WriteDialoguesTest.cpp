/*
 * Runs the real tools/write-dialogues on a copy of the content and judges it by what it writes and
 * says. Each test gets a fresh copy, changes or adds a dialogue there, calls Run and searches the
 * returned text for messages of the form "file:line: mistake". One test changes nothing and
 * compares the results with the files in the source folder instead, so that a forgotten run is
 * noticed. The source itself is only read.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"

// What tools/write-dialogues makes of the dialogues, and says about mistakes in them.

namespace {

struct WriteDialogues : testing::Test {
    TestGame game;
    // copy is built from game.folder, so game has to be declared before it: members are
    // initialised in the order of their declaration.
    std::filesystem::path source = Folders::Content(), copy = game.folder / "author/content";

    WriteDialogues() {
        // Stays empty at first. What lies here after a run was therefore written by the tool,
        // unless a test has put it there.
        std::filesystem::create_directories(copy / "bundles");
        auto recursive = std::filesystem::copy_options::recursive;
        // The tools lie beside the content folder and keep that place in the copy.
        // lexically_normal turns "author/content/../tools" into "author/tools".
        for (const char* folder : {"dialogues", "strings", "tables", "../tools"})
            std::filesystem::copy(source / folder, (copy / folder).lexically_normal(), recursive);
    }
    std::string Run() {
        // The shell joins the error output to the ordinary one, so that Run returns both.
        FILE* tool =
            popen(((copy / "../tools/write-dialogues").lexically_normal().string() + " 2>&1").c_str(), "r");
        std::string said;
        // The letter is kept as an int because EOF lies outside the range of a byte. Reading goes
        // on to the end before the pipe is closed, so the tool can finish writing.
        for (int letter; (letter = fgetc(tool)) != EOF;) said += char(letter);
        pclose(tool);
        return said;
    }
};

}  // namespace

TEST_F(WriteDialogues, HasBeenRunSinceTheLastChange) {
    std::string said = Run();
    std::vector<std::string> files{"strings/en/String-Dialogues.json"};
    for (const std::string& file : Files::ListWithSubfolders(copy / "bundles"))
        files.push_back("bundles/" + file);
    // If the tool fails early there are hardly any files to compare, and the loop below would pass
    // for lack of work. The message then shows what the tool said.
    EXPECT_GT(files.size(), 20u) << said;
    // Goes through the files of the copy only. Pictures and other things in the source bundles
    // have no counterpart there and are not missed. The comparison stands inside EXPECT_TRUE so
    // that a failure does not print two whole files.
    for (const std::string& file : files)
        EXPECT_TRUE(Files::Read(copy / file) == Files::Read(source / file))
            << file << " is older than its dialogue: run tools/write-dialogues";
}

TEST_F(WriteDialogues, NamesMistakesAndWhatWasMeant) {
    struct Line {
        const char* written;
        // Without a mistake the line must not be mentioned at all, which guards against false
        // alarms.
        const char* mistake = nullptr;
    };
    // Together these make one dialogue, and its lines depend on each other: "tea=hot" at the top
    // is what makes "tea = hat" a mistake with a suggestion further down. The label "late" is used
    // before it is defined. A line's number follows from its place here, so new lines can be put
    // in anywhere.
    const Line lines[] = {
        {"* KVP_Set visits=+1"},
        {"* KVP_Set tea=hot"},
        {"* KVP_Set tea = hot",
         "KVP_Set wants pairs like cat=fed, without blanks around '=', not 'tea = hot'"},
        {"* KELD_WaitSeconds 2", "KELD_WaitSeconds wants a number like 1.5, not '2'"},
        {"* PlaySFY page", "UIDialogue cannot 'PlaySFY'; did you mean 'PlaySFX'?"},
        {"Wren-1 wren-calm (typ=thinkingBox): One",
         "no variable 'typ=thinkingBox'; did you mean 'type=thinkingBox'?"},
        {"Wren-1 wren-calm (type=thinkBox): Two",
         "no variable 'type=thinkBox'; did you mean 'type=thinkingBox'?"},
        {"Wren-1 wren-calm (position=top): Three", "no variable 'position=top'"},
        {"Wren-1 wren-calm (aura=31): Three"},
        {"Wren-1 wren-calm (aura=3): Three", "no variable 'aura=3'"},
        {"Narrative (position=top showCharacter=Ren-1): Four",
         "Characters.json has no 'Ren-1'; did you mean 'Wren-1'?"},
        {"* KVP_Switch"},
        {"    - visits > 2 -> late"},
        {"    - visits = 2 -> late"},
        {"    - tea = hot -> late"},
        {"    - tea = hat -> late", "no KVP_Set says 'tea=hat'; did you mean 'tea=hot'?"},
        {"    - coffee > 2 -> late", "no KVP_Set says 'coffee'"},
        {"    - tea = hot -> lake", "there is no label 'lake'; did you mean 'late'?"},
        {"* KVP_Switch", "needs a line to go to in every case"},
        {"    - tea = hot -> end"},
        {"* UI_ChangeBackgroundSplitReset hall"},
        {"* UI_ChangeBackgroundReset hall", "hall is 2880 wide, so it needs UI_ChangeBackgroundSplitReset"},
        {"* UI_ChangeBackground desk"},
        {"* UI_ChangeBackgroundSplit desk", "desk is 2160 wide, so it needs UI_ChangeBackground"},
        {"* UIPrefabManager.ShowPrefab mode=small_1 duration=0 name1=desk"},
        {"* UIPrefabManager.RemovePrefabByName Name1=desk"},
        {"* UIPrefabManager.RemovePrefabByName name1=desk",
         "no variable 'name1=desk'; did you mean 'Name1'?"},
        {"* UIPrefabManager.RemovePrefabByName Name1=dusk", "nothing holds up 'dusk'; did you mean 'desk'?"},
        {"* VFX_CharacterCircleShake 99#1#0#0.5", "there is no line '99'"},
        {"* PlaySFX rain#tru", "after # a sound has no 'tru'; did you mean 'true'?"},
        {"    A page turned.", "nobody says this: an action stands above it"},
        {"= late"},
        {"Wren-1 wren-calm: Five"},
        {"= late", "a second '= late'"},
        {"Wren-1 wren-calm: Six"},
    };
    // The two widths need different actions: 2880 wants the Split kind and 2160 the plain one. The
    // pictures have to exist before the tool runs.
    Files::Write(copy / "bundles/hall/pictures/hall.svg", R"(<svg width="2880" height="1080"/>)");
    Files::Write(copy / "bundles/desk/pictures/desk.svg", R"(<svg width="2160" height="1080"/>)");
    std::string text;
    for (const Line& line : lines) text += std::string(line.written) + "\n";
    Files::Write(copy / "dialogues/new.txt", text);
    std::string said = Run();
    for (int number = 1; const Line& line : lines) {
        std::string place = "new.txt:" + std::to_string(number++) + ": ";
        size_t found = said.find(place);
        if (line.mistake)
            EXPECT_NE(said.substr(std::min(found, said.size()), 200).find(line.mistake), said.npos)
                << line.written;
        else
            EXPECT_EQ(found, said.npos) << line.written;
    }
}

// Authors begin with a copy of it.
TEST_F(WriteDialogues, FindsNoMistakeInTheExampleOfTheGuide) {
    std::string guide = Files::Read(source / "README.md").value();
    // Cuts the example out of the guide, from its heading to the fence that closes the block.
    size_t start = guide.find("# Closing time");
    std::string example = guide.substr(start, guide.find("```", start) - start);
    std::stringstream words(example);
    using enum std::filesystem::copy_options;
    // The copy has no bundles yet, so the tool would miss the pictures and sounds that the example
    // names. Any word that is the name of a bundle brings its folder along, also with a colon
    // behind it, as in "desk:". A word may occur twice, hence overwrite_existing.
    for (std::string word; words >> word;) {
        std::string bundle = "bundles/" + word.substr(0, word.find(':'));
        if (Files::FolderExists(source / bundle))
            std::filesystem::copy(source / bundle, copy / bundle, recursive | overwrite_existing);
    }
    Files::Write(copy / "dialogues/example.txt", example);
    std::string said = Run();
    // The shortest and the longest way through the example differ by one line. A mistake would be
    // reported as "example.txt:" with a number, which must not appear.
    EXPECT_NE(said.find("example: 5 to 6 lines seen"), said.npos) << said;
    EXPECT_EQ(said.find("example.txt:"), said.npos) << said;
}

TEST_F(WriteDialogues, TakesThemAsLongAsTheyAre) {
    // "Yes" leads back to the beginning, but a circle adds nothing to the count. The question and
    // the 3000 lines behind it make 3001 on the shortest way and on the longest.
    std::string text = "= start\nNarrative: Once more?\n    - Yes -> start\n    - No\n";
    for (int i = 0; i < 3'000; ++i) text += "Narrative: And then.\n";
    Files::Write(copy / "dialogues/new.txt", text);
    std::string said = Run();
    EXPECT_NE(said.find("new: 3001 to 3001 lines seen"), said.npos) << said;
}

TEST_F(WriteDialogues, TellsWhatIsNotUtf8) {
    // The first line begins with a byte order mark and has a proper two-byte é, and both are
    // accepted. In the second line the single byte E9 announces two more bytes, but a full stop
    // follows.
    Files::Write(copy / "dialogues/new.txt",
                 "\xEF\xBB\xBFNarrative: A caf\xC3\xA9.\nNarrative: A caf\xE9.\n");
    // Compares the whole output, so the tool must say this and nothing else.
    EXPECT_EQ(Run(), "new.txt:2: this is not UTF-8\n");
}

TEST_F(WriteDialogues, MissesDialoguesThatTheStoryNames) {
    // The table still has the old name, so the mistake is reported there, at the line that names
    // the dialogue. The renamed file is close enough to be suggested.
    std::filesystem::rename(copy / "dialogues/s01e01c00-you-are-late.txt",
                            copy / "dialogues/s01e01c00-you-are-lat.txt");
    EXPECT_NE(Run().find("SubChapters.json:3: there is no dialogue 's01e01c00-you-are-late'; "
                         "did you mean 's01e01c00-you-are-lat'?"),
              std::string::npos);
}
