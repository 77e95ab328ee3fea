/*
 * Loads the clip afresh at each press of A, so a changed audioName takes effect, and plays it on
 * one copy of the template, made at first use.
 */
#include "audio/AudioTest.h"

#include "core/engine/CDebug.h"
#include "platform/assets/Resources.h"
#include "platform/object/Template.h"
#include "platform/ui/Input.h"

REGISTER_CLASS(AudioTest)

void AudioTest::Update() {
    if (!Input::WentDown("A")) return;
    auto clip = Resources::Load<AudioClip>("SFX/" + audioName);
    CDebug::Log(clip ? clip->name : "There is no sound " + audioName);
    if (!sfxSource) sfxSource = Instantiate(source);
    sfxSource->SetClip(clip);
    sfxSource->Play();
}
