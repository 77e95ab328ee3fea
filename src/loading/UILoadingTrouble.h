#pragma once

#include <optional>

#include "platform/data/LocalizedString.h"
#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"

// Says why the game does not open yet, and offers a way on: the server does not answer, the start takes long,
// or it has broken off. Shown only while there is such a thing to say.
class UILoadingTrouble : public Component {
public:
    CLASS(UILoadingTrouble, Component)
    FIELDS(panelTrouble, textTrouble, textDetails, buttonTry)

    // `seconds` until it is asked again, 0 when nobody knows. The button asks at once.
    void ShowNoAnswer(double seconds, Action askNow);
    void GoesOn();  // the start has come a step further

    Ref<CanvasGroup> panelTrouble;
    Ref<Text> textTrouble;
    Ref<Text> textDetails;  // for whoever reports it
    Ref<Button> buttonTry;

protected:
    void Awake() override;
    void OnEnable() override;

private:
    struct Trouble {
        LocalizedString text;
        const char* wayOn = "";  // the button's label; empty: there is none
        Action go;
        std::string details;
    };
    struct NoAnswer {
        double nextTry;  // in real time; 0: unknown
        Action askNow;
    };
    void OnRequestFailed(double seconds);
    Routine Watch();
    std::optional<Trouble> FindTrouble() const;
    static Trouble DescribeObstacle();
    Trouble DescribeNoAnswer() const;
    void Show(const Trouble& trouble);
    void OnTry();

    std::optional<NoAnswer> noAnswer;
    double lastStep = 0;  // in real time
    Action onTry;
};
