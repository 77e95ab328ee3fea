/*
 * Decides which tracks of an album can be heard, keeps the purchase and the last track in the
 * player's save, and adds up times over the tracks.
 */
#include "audio/jukebox/MusicAlbum.h"

#include <algorithm>

#include "audio/jukebox/MusicManager.h"

MusicAlbum::MusicAlbum(std::shared_ptr<const MusicAlbumDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetMusicAlbumSave(row->Id)) {}

bool MusicAlbum::Unlocked(const Music& music) {
    if (Price() <= 0) SetBought(true);
    // Only one type is open at a time: buying opens the full tracks and closes the samples.
    return music.MusicAlbumID() == ID() && music.Type() == (Bought() ? MusicType::Full : MusicType::Sample);
}

void MusicAlbum::OnBuy() {
    CDebug::Log("[MusicAlbum].", Name(), ".MusicAlbum '", Name(), "' has been bought...");
    G::Music().ReloadMusics(*this);
}

void MusicAlbum::onCurrentNodeChanged() {
    if (Current) save->LastMusicId = Current->ID();
}

// ---- Time

bool MusicAlbum::IsPlaying() const {
    return std::ranges::any_of(ToList(), [](const Node& music) { return music->IsPlaying(); });
}

double MusicAlbum::TimeLength() const {
    double length = 0;
    for (const Node& music : ToList()) length += music->TimeLength;
    return length;
}

double MusicAlbum::TimePosition() const {
    // With tracks of 100 and 80 seconds, 30 seconds into the second gives 130.
    double before = 0;
    for (const Node& music : ToList()) {
        if (music->IsPlaying()) return before + music->Position;
        before += music->TimeLength;
    }
    return 0;
}
