/*
 * Small services that each pass one question on to the camera, the animator, the renderer or the
 * device, and keep nothing between calls.
 */
#include "core/util/GameUtil.h"

#include "core/engine/CDebug.h"
#include "core/util/Helper.h"
#include "platform/app/Device.h"
#include "platform/draw/Renderer.h"
#include "platform/tween/Animator.h"

Vector2 GameUtil::TranslateScreen(Vector2 screenPoint) {
    // Without a `newZ` the point keeps its own depth; the z of the result is dropped.
    return Vector2(Helper::GetWorldPoint(screenPoint));
}

double GameUtil::GetAnimationLength(const Animator& animator, std::string_view clipName) {
    double length = animator.ClipLength(clipName);
    if (length > 0) CDebug::Log("<color=orange>Find result : ", length, "<color/>");
    return length;
}

std::shared_ptr<Texture> GameUtil::DeCompress(const Texture& texture) {
    return std::make_shared<Texture>(Renderer::Read(&texture));
}

std::string GameUtil::GetDeviceID() {
    return Device::Identifier();
}
