#pragma once
#include "runtime/core/Notification.hpp"
#include "slots/engine/SlotContext.hpp"

namespace canyonrush {

// Five reels of four rows, no lines: all ways pay. "S" is the scatter, "W" the wild.
void describe(slots::SlotContext& context);

// The banner's and the reels' own words among the mediators.
struct NotesComponent_canyonrush {
    static constexpr rt::Note<int> ADD_FREE_SPIN{"NotesComponent_canyonrush::ADD_FREE_SPIN"};  // scatters
    static constexpr rt::Note<> GREEN_WIN_SHOW{
        "NotesComponent_canyonrush::GREEN_WIN_SHOW"};  // the wins go on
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
