#pragma once
#include "runtime/core/Notification.hpp"

// The notifications within a running game. A game has a message core of its own, so the lobby doesn't receive them.
// Notifications are routed by their string, not by the constant's name. Where the two differ, the string must stay as
// it is. Some notifications are only meant for games: the engine neither sends nor handles them.
//
// The notifications of a spin, in their order:
//
//     SPIN_CLICKED                  the spin is requested, the reels start to roll, and the last wins disappear
//     SPIN_RESPONSE_RECIEVED        SlotDataProxy has the result
//     REEL_SPIN_HIT_BOTTOM          a reel shows its result and bounces
//     REEL_SPIN_COMPLETE            the reel is at rest
//     FINAL_REEL_SPIN_HIT_BOTTOM    the last reel bounces
//     FINAL_REEL_SPIN_COMPLETE      the last reel is at rest, and the next spin may follow
//     NEXT_WIN_ANIMATION            a win is shown
//     HIDE_WINLINE                  the win has been shown. The next one follows, until the player spins again
//
// A free spin starts with the player's next press or, with AUTO SPIN, by itself. A game can delay
// FINAL_REEL_SPIN_COMPLETE until its bonus game, for example, is over: see SymbolsLayerMediator::onSpinComplete().

namespace slots {

using rt::Note;

enum class SlotGameState;
enum class SlotGameMode;

namespace components {  // the lobby has structs with the same names

struct NotesApplication {
    static constexpr Note<> STARTUP{"NotesApplication::STARTUP"};
    // For games that can change their language while they run. There is none yet.
    static constexpr Note<> LANGUAGE_UPDATE_REQUIRED{"NotesApplication::LANGUAGE_CHANGED"};
    static constexpr Note<> HANDSHAKE_COMPLETE{"NotesApplication::HANDSHAKE_COMPLETE"};
    static constexpr Note<> NEW_GAME_EVENT{"NotesApplication::NEW_GAME_EVENT"};  // new coin sizes
    static constexpr Note<SlotGameState> SLOT_GAME_STATE_CHANGED{"NotesApplication::SLOT_GAME_STATE_CHANGED"};
    static constexpr Note<SlotGameMode> SLOT_GAME_MODE_CHANGED{"NotesApplication::SLOT_GAME_MODE_CHANGED"};
    static constexpr Note<> APPLICATION_ACTIVATED{"NotesApplication::APPLICATION_ACTIVATED"};
    static constexpr Note<> APPLICATION_DEACTIVATED{"NotesApplication::APPLICATION_DEACTIVATED"};
    static constexpr Note<bool> APPLICATION_DEBUG_MODE_CHANGED{
        "NotesApplication::APPLICATION_DEBUG_MODE_CHANGED"};
    static constexpr Note<> APPLICATION_RESET_GAME{"NotesApplication::APPLICATION_RESET_GAME"};
    // These three tell the lobby that the spin's response has arrived, so that the wager can be taken off the shown
    // coins; that a win must be counted up; and that the spin is over.
    static constexpr Note<> APPLICATION_BALANCE_UPDATE_REQUEST{
        "NotesApplication::APPLICATION_BALANCE_UPDATE_REQUEST"};
    static constexpr Note<> APPLICATION_COUNT_UP_WINNING_REQUEST{
        "NotesApplication::APPLICATION_COUNT_UP_WINNING_REQUEST"};
    static constexpr Note<> APPLICATION_SPIN_COMPLETE_UPDATE_REQUEST{
        "NotesApplication::APPLICATION_SPIN_COMPLETE_UPDATE_REQUEST"};
};

}  // namespace components
using components::NotesApplication;

struct NotesGameDataUpdate {  // data of SlotDataProxy has changed
    static constexpr Note<> HANDSHAKE_RESPONCE_RECIEVED{"NotesGameDataUpdate::HANDSHAKE_RESPONCE_RECIEVED"};
    static constexpr Note<> WIN_VO_UPDATED{"NotesGameDataUpdate::WIN_VO_UPDATED"};
    static constexpr Note<> MAX_BET_LINES_CHANGED{"NotesGameDataUpdate::MAX_BET_LINES_CHANGED"};
    static constexpr Note<> NUMBER_LINE_CHANGED{"NotesGameDataUpdate::NUMBER_LINE_CHANGED"};
    static constexpr Note<> COIN_SIZE_CHANGED{"NotesGameDataUpdate::COIN_SIZE_CHANGED"};
    static constexpr Note<> AVAILIABLE_COIN_SIZES_CHANGED{
        "NotesGameDataUpdate::AVAILIABLE_COIN_SIZES_CHANGED"};
    static constexpr Note<> SPIN_RESPONSE_RECIEVED{"NotesGameDataUpdate::SPIN_RESPONSE_RECIEVED"};
    static constexpr Note<> WINNING_RESPONSE_RECIEVED{"NotesGameDataUpdate::WINNING_RESPONSE_RECIEVED"};
    static constexpr Note<> WINNING_SYMBOLS_BOUNDS_UPDATED{
        "NotesGameDataUpdate::WINNING_SYMBOLS_BOUNDS_UPDATED"};
    static constexpr Note<int> NUMBER_FREE_SPIN_CHANGED{"NotesGameDataUpdate::SET_FREE_SPIN_VALUE"};
    static constexpr Note<> ACCUMULATIVE_WIN_UPDATED{"NotesGameDataUpdate::ACCUMULATIVE_WIN_UPDATED"};
};

struct NotesComponent {
    // The player's input, and what the control bar shows.
    static constexpr Note<> SPIN_CLICKED{"NotesComponent::SPIN_CLICKED"};
    static constexpr Note<> STOP_SPIN_CLICKED{"NotesComponent::STOP_SPIN_CLICKED"};
    static constexpr Note<> AUTO_SPIN_CLICKED{"NotesComponent::AUTO_SPIN_CLICKED"};
    static constexpr Note<> BET_ONE_CLICKED{"NotesComponent::BET_ONE_CLICKED"};
    static constexpr Note<> BET_LINES_PLUS_CLICKED{"NotesComponent::BET_LINES_PLUS_CLICKED"};
    static constexpr Note<> BET_LINES_MINUS_CLICKED{"NotesComponent::BET_LINES_MINUS_CLICKED"};
    static constexpr Note<> BET_MAX_CLICKED{"NotesComponent::BET_MAX_CLICKED"};
    static constexpr Note<> BET_MAX_LINES_CLICKED{"NotesComponent::BET_MAX_LINES_CLICKED"};
    static constexpr Note<> COIN_PLUS_BUTTON_CLICKED{"NotesComponent::COIN_PLUS_BUTTON_CLICKED"};
    static constexpr Note<> COIN_MINUS_BUTTON_CLICKED{"NotesComponent::COIN_MINUS_BUTTON_CLICKED"};
    static constexpr Note<> COIN_SIZE_WINDOW_CLICKED{"NotesComponent::COIN_SIZE_WINDOW_CLICKED"};
    static constexpr Note<> FREE_SPIN_PRESSED{"NotesComponent::FREE_SPIN_PRESSED"};
    static constexpr Note<> FREE_AUTO_SPIN_PRESSED{"NotesComponent::FREE_AUTO_SPIN_PRESSED"};
    static constexpr Note<> SKIP_WIN_ANIMATIONS{"NotesComponent::SKIP_WIN_ANIMATIONS"};
    static constexpr Note<int> DISPLAY_WIN_LINE_COUNT{"NotesComponent::DISPLAY_WIN_LINE_COUNT"};
    static constexpr Note<> SHOW_BET_LINES{"NotesComponent::SHOW_BET_LINES"};
    static constexpr Note<> HIDE_BET_LINES{"NotesComponent::HIDE_BET_LINES"};
    static constexpr Note<> TAPPED_ON_SCREEN{"NotesComponent::TAPPED_ON_SCREEN"};
    static constexpr Note<> SHOW_GAMBLE_BUTTON{"NotesComponent::SHOW_GAMBLE_BUTTON"};
    static constexpr Note<> GAMBLE_BUTTON_CLICKED{"NotesComponent::GAMBLE_BUTTON_CLICKED"};

    // The reels. The number is the index of the reel. The last reel has FINAL_ notifications instead.
    static constexpr Note<int> REEL_SPIN_HIT_BOTTOM{"NotesComponent::REEL_SPIN_HIT_BOTTOM"};
    static constexpr Note<> ANTICIPATION_REEL_STOPPING{"NotesComponent::ANTICIPATION_REEL_STOPPING"};
    static constexpr Note<> FINAL_REEL_SPIN_HIT_BOTTOM{"NotesComponent::FINAL_REEL_SPIN_HIT_BOTTOM"};
    static constexpr Note<int> REEL_SPIN_COMPLETE{"NotesComponent::REEL_SPIN_COMPLETE"};
    static constexpr Note<> FINAL_REEL_SPIN_COMPLETE{"NotesComponent::FINAL_REEL_SPIN_COMPLETE"};
    static constexpr Note<int> SYMBOL_LANDING_ANIMATIONS_COMPLETE{
        "NotesComponent::SYMBOL_LANDING_ANIMATIONS_COMPLETE"};

    // The wins, which are shown one after the other.
    static constexpr Note<> DISPLAY_ALL_WINNING_LINES_COMPLETE{
        "NotesComponent::DISPLAY_ALL_WINNING_LINES_COMPLETE"};
    static constexpr Note<> NEXT_WIN_ANIMATION{"NotesComponent::NEXT_WIN_ANIMATION"};
    // The number says how many wins have been shown so far.
    static constexpr Note<int> A_WINNING_SYMBOL_ANIMATION_COMPLETE{
        "NotesComponent::A_WINNING_SYMBOL_ANIMATION_COMPLETE"};
    static constexpr Note<> HIDE_WINLINE{"NotesComponent::HIDE_WINLINE"};

    // Paytable and spin forcer.
    static constexpr Note<> PAYTABLE_BUTTON_CLICKED{"NotesComponent::PAYTABLE_BUTTON_CLICKED"};
    static constexpr Note<> PAYTABLE_NEXT_CLICKED{"NotesComponent::PAYTABLE_NEXT_CLICKED"};
    static constexpr Note<> PAYTABLE_PREVIOUS_CLICKED{"NotesComponent::PAYTABLE_PREVIOUS_CLICKED"};
    static constexpr Note<> PAYTABLE_CLOSED{"NotesComponent::PAYTABLE_CLOSED"};
    static constexpr Note<> CLOSE_PAYTABLE{"NotesComponent::CLOSE_PAYTABLE"};
    static constexpr Note<> SPIN_FORCER_BUTTON_CLICKED{"NotesComponent::SPIN_FORCER_BUTTON_CLICKED"};
    static constexpr Note<> SPIN_FORCER_INDEX_UPDATED{"NotesComponent::SPIN_FORCER_INDEX_UPDATED"};
    static constexpr Note<> SPIN_FORCER_CLOSED{"NotesComponent::SPIN_FORCER_CLOSED"};

    // For games whose reels slide sideways between spins.
    static constexpr Note<> SHIFT_REELS{"NotesComponent::SHIFT_REELS"};
    static constexpr Note<> SHIFTING_REELS_STARTED{"NotesComponent::SHIFTING_REELS_STARTED"};
    static constexpr Note<> REELS_SHIFTING_ANIMATION_COMPLETE{
        "NotesComponent::REELS_SHIFTING_ANIMATION_COMPLETE"};
};

struct NotesExternal {  // from the lobby
    static constexpr Note<> CLOSE_PAYTABLE_EXTERNAL{"ExternalNotification::ClosePaytable"};
};

namespace components {

struct NotesSound {
    static constexpr Note<> PLAY_BET_COINS_MINUS_SOUND{"SoundEvent:PLAY_BET_COINS_MINUS_SOUND"};
    static constexpr Note<> PLAY_BET_COINS_PLUS_SOUND{"SoundEvent:PLAY_BET_COINS_PLUS_SOUND"};
    static constexpr Note<> PLAY_BETLINES_MINUS_SOUND{"SoundEvent:PLAY_BETLINES_MINUS_SOUND"};
    static constexpr Note<> PLAY_BETLINES_PLUS_SOUND{"SoundEvent:PLAY_BETLINES_PLUS_SOUND"};
    static constexpr Note<> PLAY_BETMAX_SOUND{"SoundEvent:PLAY_BETMAX_SOUND"};
    static constexpr Note<> PLAY_BETONE_SOUND{"SoundEvent:PLAY_BETONE_SOUND"};
    static constexpr Note<> PLAY_GAME_START_SOUND{"SoundEvent:PLAY_GAME_START_SOUND"};
    static constexpr Note<> PLAY_OPEN_PAYTABLE_SOUND{"SoundEvent:PLAY_OPEN_PAYTABLE_SOUND"};
    static constexpr Note<> PLAY_SPIN_SOUND{"SoundEvent:PLAY_SPIN_SOUND"};
    static constexpr Note<> PLAY_SPIN_MUSIC{"SoundEvent:PLAY_SPIN_MUSIC"};
    static constexpr Note<> PLAY_SPINNING_SOUND{"SoundEvent:PLAY_SPINNING_SOUND"};
    static constexpr Note<> PLAY_SPIN_FINISHING_SOUND{"SoundEvent:PLAY_SPIN_FINISHING_SOUND"};
    static constexpr Note<> PLAY_SPIN_ANTICIPATION_SOUND{"SoundEvent:PLAY_SPIN_ANTICIPATION_SOUND"};
    static constexpr Note<int> PLAY_REEL_HITS_BOTTOM{"SoundEvent:PLAY_REEL_HITS_BOTTOM"};
    static constexpr Note<> PLAY_FINAL_REEL_HITS_BOTTOM{"SoundEvent:PLAY_FINAL_REEL_HITS_BOTTOM"};
    static constexpr Note<int> PLAY_REEL_LAND_BOTTOM_SOUND{"SoundEvent:PLAY_REEL_LAND_BOTTOM_SOUND"};
    static constexpr Note<> PLAY_WIN_SOUND{"SoundEvent:PLAY_WIN_SOUND"};
    static constexpr Note<> PLAY_REELS_SLIDING_SOUND{"SoundEvent:PLAY_REELS_SLIDING_SOUND"};
    static constexpr Note<> PLAY_SOUND_BONUS_INTRO{"SoundEvent:PLAY_SOUND_BONUS_INTRO"};
    static constexpr Note<> PLAY_SOUND_BONUS_OUTRO{"SoundEvent:PLAY_SOUND_BONUS_OUTRO"};
    static constexpr Note<> PLAY_SOUND_BONUS_LOOP{"SoundEvent:PLAY_SOUND_BONUS_LOOP"};
};

}  // namespace components
using components::NotesSound;

struct ComponentTypes {  // the names of the mediators
    static constexpr const char *MAIN_VIEW = "ComponentTypes_MAIN_VIEW",
                                *REELS_BOX = "ComponentTypes_REELS_BOX",
                                *WIN_LINES = "ComponentTypes_WIN_LINES",
                                *BET_LINE_SELECTOR = "ComponentTypes_BET_LINE_SELECTOR",
                                *BET_LINE_SLIDER_LEFT = "ComponentTypes_BET_LINE_SLIDER_LEFT",
                                *BET_LINE_SLIDER_RIGHT = "ComponentTypes_BET_LINE_SLIDER_RIGHT",
                                *CONTROL_BAR = "ComponentTypes_CONTROL_BAR",
                                *PAYTABLE = "ComponentTypes_PAYTABLE",
                                *SPIN_FORCER = "ComponentTypes_SPIN_FORCER",
                                *BONUS_SELECTOR = "ComponentTypes_BONUS_SELECTOR",
                                *BIG_WIN_COIN_SHOWER = "ComponentTypes_BIG_WIN_COIN_SHOWER",
                                *SYMBOLS_LAYER = "ComponentTypes_SYMBOLS_LAYER",
                                *WINNING_SYMBOLS_LAYER = "ComponentTypes_WINNING_SYMBOLS_LAYER";
};

}  // namespace slots
