#pragma once

#include "hidden_object/level/PanelLoadingDynamicContent.h"

// On the canvas that lies over a level while it loads.
class EngineLoaderUIManager : public Component {
public:
    CLASS(EngineLoaderUIManager, Component)
    FIELDS(panelLoadingDynamicContent)

    static EngineLoaderUIManager* myInstance();  // null outside of a level
    void StartLoading();
    void LoadingFinished();

    Ref<PanelLoadingDynamicContent> panelLoadingDynamicContent;

protected:
    void OnEnable() override;

private:
    static inline Ref<EngineLoaderUIManager> current;
};
