#pragma once

class AbilityManager;
class ActiveItemManager;
class AssetBundleManager;
class AudioController;
class BasicMusicPlayer;
class BoosterManager;
class ChapterManager;
class CharacterManager;
class CommanderManager;
class ContinuousAssetsLoader;
class ConveyorBeltManager;
class CoreEngineLoader;
class CoroutineManager;
class CurrencyEngine;
class DataManager;
class DebugConsole;
class DownloadEngine;
class DroneManager;
class EasterEggManager;
class EpisodeManager;
class EventQueueEngine;
class FirebaseManager;
class GameDBEngine;
class GameEngine;
class GameHiddenObject;
class GameItemBundleManager;
class GameItemManager;
class GlobalRewardManager;
class IGameConfig;
class InboxManager;
class Initializer;
class InventoryManager;
class InviteManager;
class LocalizationManager;
class MusicManager;
class NetworkManager;
class NewsManager;
class NotificationManager;
class PlayerManager;
class PlayerMissionManager;
class QuestionManager;
class SaveDataManager;
class SoundManager;
class StatisticEngine;
class StoryManager;
class TableLocalizationManager;
class ThirdPartyManager;
class TrackingManager;
class TrophyManager;
class TutorialManager;
class UIManager;
class UIPopupManager;
class UserManager;
class VFXManager;
class VotingManager;
class WarehouseManager;
class OnlineConfig;

// The way from any part of the game to every other. Each accessor is defined beside its class, so include
// that class's header to use what it gives.
class G {
public:
    // Engines: there from their first use to the end of the run.
    static ChapterManager& Chapter();
    static GameDBEngine& GameDB();
    static DataManager& Data();
    static DownloadEngine& Download();
    static LocalizationManager& Localization();
    static PlayerManager& Player();
    static PlayerMissionManager& PlayerMission();
    static UserManager& User();
    static FirebaseManager& Firebase();
    static CharacterManager& Character();
    static StoryManager& Story();
    static EpisodeManager& Episode();
    static VotingManager& Voting();
    static QuestionManager& Question();
    static GameItemManager& GameItem();
    static CurrencyEngine& Currency();
    static StatisticEngine& Statistic();
    static InventoryManager& Inventory();
    static TrophyManager& Trophy();
    static NewsManager& News();
    static TutorialManager& Tutorial();
    static ActiveItemManager& ActiveItem();
    static EventQueueEngine& EventQueue();
    static MusicManager& Music();
    static InviteManager& Invite();
    static EasterEggManager& EasterEgg();
    static GlobalRewardManager& GlobalReward();
    static InboxManager& Inbox();
    static GameItemBundleManager& GameItemBundle();
    static ::AbilityManager& AbilityManager();
    static ::CommanderManager& CommanderManager();
    static ::DroneManager& DroneManager();
    static ::WarehouseManager& WarehouseManager();
    static ::ConveyorBeltManager& ConveyorBeltManager();
    static ::BoosterManager& BoosterManager();
    static ::BasicMusicPlayer& BasicMusicPlayer();
    static SaveDataManager& Save();
    static IGameConfig& GameConfig();  // remote settings once they are there and allowed

    // Scene objects: made on first use, none while the game quits.
    static GameEngine* Engine();
    static AssetBundleManager* AssetBundle();
    static SoundManager* Sound();
    static ThirdPartyManager* ThirdParty();
    static NetworkManager* Network();
    static TrackingManager* Tracking();
    static UIManager* UI();
    static UIPopupManager* Popup();
    static TableLocalizationManager* TableLocalization();
    static ::CoreEngineLoader* CoreEngineLoader();
    static ::VFXManager* VFXManager();
    static ::ContinuousAssetsLoader* ContinuousAssetsLoader();
    static ::CoroutineManager* CoroutineManager();
    static ::AudioController* AudioController();  // none until its template has arrived
    static NotificationManager* Notification();
    static ::DebugConsole* DebugConsole();
    static ::GameHiddenObject* GameHiddenObject();  // the level that runs; none outside of one
    static ::Initializer* Initializer();            // of the first scene; none elsewhere

    static const ::OnlineConfig* OnlineConfig();  // none until the player is there
    static void SetOnlineConfig(::OnlineConfig config);
};
