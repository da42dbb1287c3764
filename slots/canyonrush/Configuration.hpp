#pragma once
#include "runtime/core/Notification.hpp"
#include "slots/engine/SlotContext.hpp"

namespace canyonrush {

// The game has five reels with four rows, and no bet lines: all ways pay. "S" is the scatter, "W" the wild.
void describe(slots::SlotContext& context);

// Notifications that only this game has.
struct NotesComponent_canyonrush {
    // More free spins were won during free spins, with this number of scatters.
    static constexpr rt::Note<int> ADD_FREE_SPIN{"NotesComponent_canyonrush::ADD_FREE_SPIN"};
    // The dialog for these has closed, and the next win can be shown.
    static constexpr rt::Note<> GREEN_WIN_SHOW{"NotesComponent_canyonrush::GREEN_WIN_SHOW"};
    static constexpr rt::Note<> BONUS_INTRO_DIALOG_SHOWN{
        "NotesComponent_canyonrush::BONUS_INTRO_DIALOG_SHOWN"};
    static constexpr rt::Note<> BONUS_INTRO_DIALOG_HIDDEN{
        "NotesComponent_canyonrush::BONUS_INTRO_DIALOG_HIDDEN"};
    static constexpr rt::Note<> BONUS_SUMMARY_DIALOG_SHOWN{
        "NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_SHOWN"};
    static constexpr rt::Note<> BONUS_SUMMARY_DIALOG_HIDDEN{
        "NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_HIDDEN"};
};

}  // namespace canyonrush
