/*
 * Binds notifications to small command objects. When a note is sent, its command's run() changes
 * the bet or state in the proxies, calls the lobby's request service, or sends a further note.
 * Several commands end by sending SPIN_CLICKED, which is itself bound here to the command that
 * asks the server for a spin, so those spins share one path. Proxies and service are looked up
 * only when a command runs, so they may be added to the core after bindCommands(), but before the
 * first note that needs them.
 */
#include "slots/engine/Commands.hpp"

#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

// These commands don't check whether the game is ready. The senders of the notifications do that.

namespace slots {

namespace {

class CommandHandleSpinRequest : public rt::Simple<> {
    void run() override {
        core().service<SlotRequestService>()->sendSpinRequest(core().proxy<SlotDataProxy>().nextSpin());
        send(NotesSound::PLAY_SPIN_SOUND);
        send(NotesSound::PLAY_SPIN_MUSIC);
    }
};

class CommandHandleFreeSpinRequest : public rt::Simple<> {
    // Sends the note instead of calling the service, because the reels start on SPIN_CLICKED too.
    void run() override { send(NotesComponent::SPIN_CLICKED); }
};

class CommandHandleFreeAutoSpinRequest : public rt::Simple<> {
    void run() override {
        // Set before SPIN_CLICKED goes out, so that its listeners already see that auto spin is
        // on.
        core().proxy<SlotStatesProxy>().isAutoSpin = true;
        send(NotesComponent::SPIN_CLICKED);
        send(NotesComponent::CLOSE_PAYTABLE);
    }
};

// ---- Bets

class CommandHandleMaxLineRequest : public rt::Simple<> {
    void run() override {
        auto& data = core().proxy<SlotDataProxy>();
        // The bet must be changed first: SPIN_CLICKED makes CommandHandleSpinRequest fetch the
        // next spin from this same proxy.
        data.setBetLines(data.maxBetLines());
        send(NotesComponent::SPIN_CLICKED);
    }
};

class CommandHandleBetMaxRequest : public rt::Simple<> {
    void run() override {
        auto& data = core().proxy<SlotDataProxy>();
        data.setBetLines(data.maxBetLines());
        data.setCoinSize(data.maxCoinSize());
        send(NotesComponent::SPIN_CLICKED);
    }
};

// Changes the number of lines without starting a spin. Subclasses only compute the new number in
// next(); run() stores it and then announces the number read back from the proxy.
class LineCommand : public rt::Simple<> {
    void run() override {
        auto& data = core().proxy<SlotDataProxy>();
        data.setBetLines(next(data.betLines(), *core().proxy<SlotContextProxy>().slotContext));
        send(NotesComponent::DISPLAY_WIN_LINE_COUNT, data.betLines());
    }
    virtual int next(int lines, const SlotContext& context) = 0;
};

class CommandHandleBetOneRequest : public LineCommand {
    int next(int lines, const SlotContext& context) override {
        // Wraps round: with a maximum of 20, 19 becomes 20 and 20 becomes 1. The step is one line,
        // whatever betLineIncrement says.
        return lines >= context.maxBetLines ? 1 : lines + 1;
    }
};

class CommandHandleBetLinePlusRequest : public LineCommand {
    int next(int lines, const SlotContext& context) override {
        // Stops at the maximum: with an increment of 5 and a maximum of 20, 18 becomes 20.
        return std::min(lines + context.betLineIncrement, context.maxBetLines);
    }
};

class CommandHandleBetLineMinusRequest : public LineCommand {
    int next(int lines, const SlotContext& context) override {
        const int fewer = lines - context.betLineIncrement;
        // A step that would fall below the minimum is not taken at all: with an increment of 5 and
        // a minimum of 1, 6 becomes 1, but 4 stays 4.
        return fewer < context.minBetLines ? lines : fewer;
    }
};

// ---- The end of a spin, and the lobby's part in it

class CommandHandleSpinComplete : public rt::Simple<> {
    void run() override {
        // Needs a result to be present, which holds because the last reel comes to rest only after
        // the response.
        core().proxy<SlotStatesProxy>().showingBonusWin =
            core().proxy<SlotDataProxy>().lastSpinResult()->isBonusGame;
    }
};

class CommandClosePaytable : public rt::Simple<> {
    void run() override { send(NotesComponent::CLOSE_PAYTABLE); }
};

// Serves three bindings with one class: bind() is given the service method, which reaches the
// constructor. The method must take no arguments and return nothing.
class TellLobby : public rt::Simple<> {
public:
    using Request = void (SlotRequestService::*)();
    explicit TellLobby(Request request) : _request(request) {}

private:
    // The outer parentheses are needed, because a call binds tighter than .* does.
    void run() override { (*core().service<SlotRequestService>().*_request)(); }
    const Request _request;
};

}  // namespace

void bindCommands(rt::Core& core) {
    // These are the beginnings of the strings in Notes.hpp, hence the single colon after
    // SoundEvent.
    core.allowUnheard({"NotesApplication::", "NotesGameDataUpdate::", "NotesComponent::", "SoundEvent:"});
    core.bind<CommandHandleSpinRequest>(NotesComponent::SPIN_CLICKED);
    core.bind<CommandHandleBetMaxRequest>(NotesComponent::BET_MAX_CLICKED);
    core.bind<CommandHandleMaxLineRequest>(NotesComponent::BET_MAX_LINES_CLICKED);
    core.bind<CommandHandleBetOneRequest>(NotesComponent::BET_ONE_CLICKED);
    core.bind<CommandHandleBetLinePlusRequest>(NotesComponent::BET_LINES_PLUS_CLICKED);
    core.bind<CommandHandleBetLineMinusRequest>(NotesComponent::BET_LINES_MINUS_CLICKED);
    core.bind<CommandHandleFreeSpinRequest>(NotesComponent::FREE_SPIN_PRESSED);
    core.bind<CommandHandleFreeAutoSpinRequest>(NotesComponent::FREE_AUTO_SPIN_PRESSED);
    core.bind<CommandClosePaytable>(NotesExternal::CLOSE_PAYTABLE_EXTERNAL);
    core.bind<CommandHandleSpinComplete>(NotesComponent::FINAL_REEL_SPIN_COMPLETE);
    core.bind<TellLobby>(NotesApplication::APPLICATION_SPIN_COMPLETE_UPDATE_REQUEST,
                         &SlotRequestService::sendSpinCompleteUpdateRequest);
    core.bind<TellLobby>(NotesApplication::APPLICATION_BALANCE_UPDATE_REQUEST,
                         &SlotRequestService::sendBalanceUpdateRequest);
    core.bind<TellLobby>(NotesApplication::APPLICATION_COUNT_UP_WINNING_REQUEST,
                         &SlotRequestService::sendCountUpWinningsRequest);
}

}  // namespace slots
