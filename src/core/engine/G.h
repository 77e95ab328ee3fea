#pragma once

// Each class has a header of its name in the folder above it.

// accounts/
class InboxManager;
class InviteManager;
class NetworkManager;
class NewsManager;
class NotificationManager;
class ThirdPartyManager;
class TrackingManager;
class UserManager;

// audio/
class AudioController;
class BasicMusicPlayer;
class MusicManager;
class SoundManager;

// backend/
class AssetBundleManager;
class ContinuousAssetsLoader;
class DownloadEngine;
class FirebaseManager;
class GameDBEngine;

// characters/
class CharacterManager;
class InventoryManager;
class TrophyManager;
class VotingManager;

// core/config/
class IGameConfig;
class OnlineConfig;

// core/data/
class CurrencyEngine;
class DataManager;
class SaveDataManager;

// core/engine/
class CoroutineManager;
class EventQueueEngine;
class GameEngine;
class Initializer;

// devtools/
class DebugConsole;

// economy/
class GameItemBundleManager;
class GameItemManager;
class GlobalRewardManager;
class PlayerManager;
class PlayerMissionManager;
class StatisticEngine;

// hidden_object/level/
class CoreEngineLoader;
class GameHiddenObject;

// hidden_object/meta/
class AbilityManager;
class ActiveItemManager;
class BoosterManager;
class CommanderManager;
class ConveyorBeltManager;
class DroneManager;
class WarehouseManager;

// story/managers/
class ChapterManager;
class EasterEggManager;
class EpisodeManager;
class QuestionManager;
class StoryManager;

// ui/effects/
class VFXManager;

// ui/framework/
class UIManager;

// ui/localization/
class LocalizationManager;
class TableLocalizationManager;

// ui/popups/
class UIPopupManager;

// ui/tutorial/
class TutorialManager;

// The way from any part of the game to every other. Include the header of a class to use what its
// accessor gives; the accessor itself is defined in that class's .cpp.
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
