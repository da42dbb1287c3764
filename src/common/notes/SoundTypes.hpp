#pragma once

// The lobby's sounds, by the names of their files.

namespace kelo::SoundTypes {
inline constexpr const char *SELECT = "SFX_Lobby_Rollover_06", *OPEN_POPUP = "SFX_popup_appear",
                            *CLOSE_POPUP = "SFX_popup_disappear",
                            *COINS_ADDING_TO_TOP_BAR = "SFX_CoinsAdding_To_Top_Bar",
                            *COIN_COLLECTION_2 = "SFX_Collection",
                            *PURCHASING_COINS = "SFX_Purchase_ChingNew_01",
                            *LEVEL_UP_CELEBRATION = "SFX_LevelUpCelebration_03",
                            *LOBBY_AMBIENCE = "SFX_Lobby_Ambience_01";
}  // namespace kelo::SoundTypes
