#pragma once

#include "audio/jukebox/Music.h"
#include "core/records/save/ServiceSaves.h"
#include "economy/player/IPurchasable.h"
#include "saves/DataManager.h"

struct MusicAlbumRate;

// An album of the jukebox, and the tracks of it that can be heard: samples until it is bought, then all of
// it. Its current track is where the player stopped listening.
class MusicAlbum : public RefTarget,
                   public TreeObject<Music>,
                   public ITreeNode<MusicAlbum>,
                   public IPurchasable {
public:
    explicit MusicAlbum(std::shared_ptr<const MusicAlbumDB> row);

    int ID() const override { return row->Id; }
    std::string Name() const override { return row->Name; }
    const std::string& Description() const { return row->Description; }
    const std::string& ImageName() const { return row->ImageName; }
    double Price() const override { return row->Price; }
    ::CurrencyType CurrencyType() const override { return row->CurrencyType; }
    std::string ToStringNode() const override { return row->Name; }

    bool Bought() const override { return save->Bought; }
    void SetBought(bool bought) override { save->Bought = bought; }
    void OnBuy() override;
    bool Unlocked(const Music& music);  // what costs nothing is bought with the first call
    int LastMusicID() const { return save->LastMusicId; }

    bool IsPlaying() const;
    double TimeLength() const;  // seconds, of all tracks
    double TimePosition() const;

    std::shared_ptr<::MusicAlbumRate> MusicAlbumRate;  // null until it was fetched

protected:
    void onCurrentNodeChanged() override;

private:
    std::shared_ptr<const MusicAlbumDB> row;
    std::shared_ptr<MusicAlbumSave> save;
};
