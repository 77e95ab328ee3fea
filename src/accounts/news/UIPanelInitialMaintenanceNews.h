#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/routine/Routine.h"
#include "platform/ui/Text.h"

class News;

// Over the whole screen: the game is being worked on, and until when. What it says is the running news item
// about maintenance.
class UIPanelInitialMaintenanceNews : public UIPopup {
public:
    CLASS(UIPanelInitialMaintenanceNews, UIPopup)
    FIELDS(indicators, _title, _content, paragraph, _timerInfo, _timer)

    void Show() override;

    std::vector<Ref<Image>> indicators;  // dots that blink
    Ref<Text> _title;
    Ref<SceneObject> _content;
    Ref<Text> paragraph;  // instantiated for each text
    Ref<Text> _timerInfo, _timer;

protected:
    void Awake() override;

private:
    void FindNews();
    void Render();
    void AddText(const std::string& text);
    void Blink();

    Ref<News> _news;
    RoutineHandle countdown;
};
