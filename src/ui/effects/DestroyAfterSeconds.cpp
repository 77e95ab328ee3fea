/*
 * Removes its object after a delay counted from each enabling, either for good or back into the
 * pool.
 */
#include "ui/effects/DestroyAfterSeconds.h"

#include "platform/object/SpawnPool.h"
#include "ui/effects/VideoTrigger.h"

REGISTER_CLASS(DestroyAfterSeconds)

void DestroyAfterSeconds::OnEnable() {
    CallLater("DestroyNow", Seconds(m_TimeOut));
}
// Else the call would meet the object in its next life.
void DestroyAfterSeconds::OnDisable() {
    CancelCall("DestroyNow");
}

void DestroyAfterSeconds::DestroyNow() {
    // A pooled object will appear again, so its video is hidden and stopped first.
    auto video = RealDestroy ? nullptr : GetComponent<VideoTrigger>();
    if (video && video->rawImage) video->rawImage->SetEnabled(false);
    if (video && video->_videoPlayer) video->_videoPlayer->Stop();
    Remove();
}

Routine DestroyAfterSeconds::DestroyMe(float delay) {
    co_await Wait(Seconds(delay));
    Remove();
}

void DestroyAfterSeconds::Remove() {
    // Must come before the removal, or the children would go with their parent.
    if (m_DetachChildren) object->DetachChildren();
    if (RealDestroy)
        object->Destroy();
    else
        Despawn(object);
}
