/*
 * Measures the contrast of texts on the drawn screen. For each page the game is drawn twice at the
 * same moment, with the letters and with their alpha at 0. Pixels that differ belong to letters,
 * and the second picture shows the ground behind them. The contrast of the fully drawn strokes
 * must reach a limit that depends on the font size.
 */
#include <algorithm>
#include <cmath>

#include "hidden_object/level/GameHiddenObject.h"
#include "menus/MenuNavigation.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/ui/Text.h"
#include "support/AllScreens.h"

// Letters against what lies behind them, as it is drawn.

namespace {

// The relative luminance, 0 to 1.
double Luminance(Color color) {
    // Undoes the gamma curve of sRGB, since the weights below hold for linear light: 0.5 becomes
    // about 0.21.
    auto linear = [](double part) {
        return part <= 0.03928 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.r) + 0.7152 * linear(color.g) + 0.0722 * linear(color.b);
}

double Contrast(Color a, Color b) {
    // The order of the arguments does not matter. Black and white give 1.05 / 0.05 = 21, equal
    // colours 1, and the 0.05 keeps black from dividing by zero.
    auto [darker, brighter] = std::minmax({Luminance(a), Luminance(b)});
    return (brighter + 0.05) / (darker + 0.05);
}

// From 0 to 3, the sum over three channels. Alpha does not count.
double Difference(Color a, Color b) {
    return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
}

// Of the same moment, with the letters and without them.
struct Pictures {
    Pixels with, without;

    // Where a stroke is drawn in full. 0 when the text is not to be seen.
    double ContrastIn(const Rect& place) const {
        std::vector<std::pair<double, double>> points;  // how much the text changes it, and the contrast
        // The place is cut to the picture, as a text may reach beyond the screen.
        for (int x = std::max(0, int(place.x)); x < std::min(with.width, int(place.x + place.width)); ++x)
            for (int y = std::max(0, int(place.y)); y < std::min(with.height, int(place.y + place.height));
                 ++y) {
                // Places count rows from the top and pictures from the bottom: at a height of 720,
                // y = 0 reads row 719.
                Color letter = with.At(x, with.height - 1 - y), ground = without.At(x, with.height - 1 - y);
                if (double difference = Difference(letter, ground); difference > 0.02)
                    points.emplace_back(difference, Contrast(letter, ground));
            }
        // Fewer than 8 changed pixels count as no text at all, and ExpectReadable passes over the
        // 0.
        if (points.size() < 8) return 0;
        double most = std::ranges::max(points).first;
        // The soft edges of letters are mixed with the ground and would lower the result. If the
        // strongest change is 2, pixels below 1.7 go.
        std::erase_if(points, [=](const auto& point) { return point.first < most * 0.85; });
        // The median, so a few odd pixels do not decide. It is taken after the erasing, which
        // would make an earlier iterator invalid.
        auto middle = points.begin() + long(points.size() / 2);
        std::ranges::nth_element(points, middle, {}, &std::pair<double, double>::second);
        return middle->second;
    }
};

struct ReadableTexts : testing::Test {
    PlayerGame game{{.width = 1280, .height = 720, .draw = true}};

    ReadableTexts() { game.StartAtHome(); }

    void Pass(double seconds) {
        // Small steps let animations run as in play: 2 seconds are about 40 frames.
        for (; seconds > 0; seconds -= 0.05) game.Frame(0.05);
    }
    Pictures Photograph(const std::vector<Text*>& texts) {
        Pictures pictures;
        // A frame of length 0 draws without moving anything on, so the two pictures differ by the
        // letters alone.
        game.Frame(0);
        pictures.with = game.Picture();
        std::vector<float> alphas;
        for (Text* text : texts) alphas.push_back(std::exchange(text->color.a, 0));
        game.Frame(0);
        pictures.without = game.Picture();
        for (size_t i = 0; i < texts.size(); ++i) texts[i]->SetAlpha(alphas[i]);
        return pictures;
    }
    // On and below the first object of this name.
    void ExpectReadable(const std::string& name) {
        ASSERT_TRUE(game.IsShown(name)) << name;
        std::vector<Text*> texts = game.Find(name)->GetComponentsInChildren<Text>();
        Pictures pictures = Photograph(texts);
        for (Text* text : texts) {
            double contrast = pictures.ContrastIn(TestGame::PlaceOf(*text->object));
            // Large letters can be read at less contrast, so from size 44 on 3 is enough.
            bool isLarge = text->fontSize >= 44;
            if (contrast == 0) continue;
            EXPECT_GE(contrast, isLarge ? 3 : 4.5) << name << ": " << text->object->Parent()->name << "/"
                                                   << text->object->name << " \"" << text->GetText() << "\"";
        }
    }
};

}  // namespace

TEST_F(ReadableTexts, StandOutOnAllScreens) {
    for (const GameScreen& screen : AllScreens(game)) {
        if (!screen.page) continue;
        screen.open();
        Pass(2);
        ExpectReadable(screen.page);
        // Goes through a copy, because hiding a popup may change the list itself.
        for (const Ref<UIPopup>& popup : std::vector(G::Popup()->Queue().ListPopupActive))
            if (popup) popup->ForceHide();
        G::StatusBar()->CloseAllPanels();
        GoToPage(PanelMenuType::main);
        Pass(1);
    }
}

TEST_F(ReadableTexts, StandOutOnTheResultOfALevel) {
    game.LoadLevel(1);
    game.WaitForLevel();
    game.Tap("StartButton");
    Pass(2);
    G::GameHiddenObject()->UI_ButtonSuccessPressed();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("newHighScoreText"); }));
    Pass(0.4);  // half way through its pulse
    ExpectReadable("HOResult/page");
}
