#pragma once

#include <memory>

#include "core/records/db/ConfigRows.h"
#include "core/util/TreeObject.h"
#include "platform/base/Ref.h"

// A track of the jukebox.
class Music : public RefTarget, public ITreeNode<Music> {
public:
    explicit Music(std::shared_ptr<const MusicDB> row) : row(std::move(row)) {}

    int ID() const override { return row->Id; }
    const std::string& Artist() const { return row->Artist; }
    const std::string& Title() const { return row->Title; }
    MusicType Type() const { return row->Type; }
    const std::string& ImageName() const { return row->ImageName; }
    const std::string& MusicName() const { return row->MusicName; }  // of its clip
    int MusicAlbumID() const { return row->MusicAlbumId; }
    bool Unlocked() const;
    std::string FullName() const { return Artist() + " - " + Title(); }
    std::string ToStringNode() const override { return FullName(); }

    void Play();             // from its position
    bool Stop();             // false when the sound service refuses
    bool IsPlaying() const;  // also while it is paused

    float TimeLength = 0;  // seconds; 0 until it was measured
    float Position = 0;    // 0 unless it plays, or was interrupted by one that came late

private:
    std::shared_ptr<const MusicDB> row;
};
