/*
 * Fills one timeline entry from its database row. Name and description are keys that are looked up
 * in the localization, the year is shown as a plain number, and the picture arrives later through
 * FetchPicture() while iconLoading stands in.
 */
#include "story/screens/StoryTimeline.h"

#include "core/records/db/StoryRows.h"
#include "core/util/GameColors.h"
#include "menus/UIManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(StoryTimeline)

void StoryTimeline::Init(const StoryBackgroundDB& data) {
    textName->SetText(G::Localization().GetValue(data.Name));
    textYear->SetText(std::to_string(data.Year));
    textDescription->SetText(G::Localization().GetValue(data.Description));
    FetchPicture(imageIcon, G::UI()->GetFilenameByStory(data.Image), iconLoading);
    frame->color = GameColors::ColorFromHex("E4BC4AFF");
}
