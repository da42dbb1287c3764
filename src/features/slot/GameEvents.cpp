#include "features/slot/GameEvents.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Text.hpp"
#include "common/utils/WagerLineHelper.hpp"
#include "features/slot/TesselSlot.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/value/Number.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace kelo {

using Keys = SlotRequestKeys;

// ---- Requests

void AbstractGameEventStrategy::request(const rt::Value& parameters) {
    const double wager = wagerOf(parameters);
    if (wager > 0) _lowestBet = wager * _smallestCoin / parameters[Keys::COIN_SIZE].toReal();
    if (parameters[Keys::EVENT].text() == SlotEventTypes::SPIN && wager > 0 &&
        !core.proxy<BalanceProxy>().canAffordWager(wager)) {
        refuse(parameters[ServerRequestKeys::REQUEST_ID].toText());
        return core.send(NotesSlots::NOT_ENOUGH_COINS_FOR_LAST_SPIN);
    }

    List<KeyValue> fields = std::vector<Ref<KeyValue>>();
    for (const auto& [key, value] : parameters.members()) {
        if (key == Keys::IGNORE_METADATA) continue;
        auto field = rt::make<KeyValue>();
        field->Key = key;
        field->Value = value.toText();
        fields.push_back(field);
    }
    constexpr const char* GAME_WITHIN_A_GAME = "guesssuitorcolour";
    const bool isSigned = !parameters[Keys::IGNORE_METADATA].truthy() &&
                          parameters[Keys::GAME_SKIN].text() != GAME_WITHIN_A_GAME;
    rt::String signature = isSigned ? activeSlot->slotModel->metaDataObject->signature : rt::String();
    sigServerRequest.dispatch(
        core.service<ServiceDelegateFactory>()->gameEvent().gameEventRequest(fields, signature));
}

bool AbstractGameEventStrategy::canAffordLowestBet() const {
    return _lowestBet > 0 && core.proxy<BalanceProxy>().canAffordWager(_lowestBet);
}

double AbstractGameEventStrategy::wagerOf(const rt::Value& parameters) const {
    const rt::Value coinSize = parameters[Keys::COIN_SIZE];
    if (coinSize.isAbsent()) return 0;
    try {
        return coinSize.toReal() * coinWeight() * linesOf(parameters[Keys::WAGER_LINE].toText());
    } catch (const rt::Error& error) {
        logger<AbstractGameEventStrategy>().error(
            JollyreelErrors::FAIL_TO_CALCULATE_WAGER_SIZE.raise(error.what())->toString());
        return 0;
    }
}

int AbstractGameEventStrategy::linesOf(const rt::String& numberOfCoins) const {
    return WagerLineHelper::sumOfLines(numberOfCoins);
}

// ---- Answers

// If the call got no answer, the player has already been told so.
AbstractGameEventStrategy::Verdict AbstractGameEventStrategy::handleAnswer(const ServiceDelegate& call) {
    if (call.outcome() != ServiceDelegate::Outcome::answered) return Verdict::DONE;
    auto answer = call.answer<GameEventResult>();
    if (!answer) return handleFailure(call);
    take(answer, call);
    _failures = 0;
    return Verdict::DONE;
}

rt::String AbstractGameEventStrategy::requestIdOf(const ServiceDelegate& call) {
    if (auto request = call.request.as<GameEventRequest>())
        for (const Ref<KeyValue>& field : request->Parameters)
            if (field->Key == ServerRequestKeys::REQUEST_ID) return field->Value;
    return {};
}

// A game may get several answers before it reports the first one as shown. Only the latest answer is kept, so it
// takes over the former one's level and badges.
static void inherit(GameProgressEventResult& answer, const GameProgressEventResult& former) {
    if (!answer.LevelUpDetails) answer.LevelUpDetails = former.LevelUpDetails;
    if (answer.NewPlayerAchievements.empty()) answer.NewPlayerAchievements = former.NewPlayerAchievements;
}

void AbstractGameEventStrategy::take(const Ref<GameEventResult>& answer, const ServiceDelegate& call) {
    auto progress = answer.as<GameProgressEventResult>();
    if (progress) {
        if (_unbooked) inherit(*progress, *_unbooked);
        _unbooked = progress;
        _requested = call.requested;
        core.proxy<PlayerProfileProxy>().hasPlayedSince = true;
    }
    auto document = rt::make<rt::Xml>(answer->RawResponse);
    if (!progress) {
        const rt::Xml::Node root = document->root();
        const std::string coinSizes =
            root.child("CoinSizes").text() + root.child("SetCoinSizesEvent").attribute("coinSizes");
        if (!coinSizes.empty()) _smallestCoin = rt::toNumber(coinSizes.substr(0, coinSizes.find(',')));
        adaptHandshake(root);
    }
    sendAnswer(document, call);
    if (!progress && !std::exchange(_performedHandshake, true))
        core.send(NotesSlots::SLOT_PERFORMED_HANDSHAKE, activeSlot);
}

AbstractGameEventStrategy::Verdict AbstractGameEventStrategy::handleFailure(const ServiceDelegate& call) {
    constexpr int INSUFFICIENT_FUNDS = 7200, EVENT_REFUSED = 7300, SPIN_REFUSED = 7301,
                  FAILED_REQUEST_LIMIT = 3;
    const BaseResponse& answer = *call.result();
    if (answer.ErrorCode == INSUFFICIENT_FUNDS) {
        refuse(requestIdOf(call));
        core.send(NotesSlots::NOT_ENOUGH_COINS_FOR_LAST_SPIN);
        return Verdict::DONE;
    }
    // A tester has to see each refused spin: asked again, the server could draw a result without the fault.
    const bool isShownAtOnce =
        answer.ErrorCode == SPIN_REFUSED && core.proxy<MobileSessionProxy>().debugToolsEnabled();
    if (++_failures < FAILED_REQUEST_LIMIT && !isShownAtOnce) return Verdict::ASK_AGAIN;
    _failures = 0;
    const bool isSpin = dynamic_cast<const SpinEventResult*>(&answer);
    if (answer.ErrorCode != SPIN_REFUSED && !(answer.ErrorCode == EVENT_REFUSED && isSpin))
        return Verdict::GIVE_UP;
    core.send(NotesSlots::RESET_SLOT, {});
    core.send(NotesApplication::NON_FATAL_ERROR,
              rt::make<NonFatalErrorVO>(messageFor(core, "errorBadSpin", answer.StatusMessage)));
    return Verdict::DONE;
}

std::string messageFor(const rt::Core& core, const char* textKey, const std::string& reason) {
    return core.proxy<MobileSessionProxy>().debugToolsEnabled() && !reason.empty() ? reason : textKey;
}

// ---- The results of a spin

void AbstractGameEventStrategy::chargeWager() {
    auto spin = _unbooked.as<SpinEventResult>();
    if (!spin) return;
    _wager = std::exchange(spin->Wager, 0);
    core.proxy<BalanceProxy>().chargeWager(_requested, _wager);
}

void AbstractGameEventStrategy::countUpWinnings() {
    constexpr double BIG = 5;  // a win of so many wagers is big
    constexpr unsigned LEVEL = 12;
    auto spin = _unbooked.as<SpinEventResult>();
    book();
    if (spin && _wager > 0 && spin->WinAmount >= BIG * _wager &&
        core.proxy<PlayerProfileProxy>().playerProfile()->Level >= LEVEL)
        core.send(NotesSlots::STASH_BIG_WIN_ACHIEVED);
}

// Whether symbols are still falling, so that another step of the same spin follows. Each step's coins are shown at
// once; levels and badges wait for the last step.
static bool isCascading(const GameProgressEventResult& answer) {
    return answer.RawResponse.find("<EnableCascadeEvent/>") != std::string::npos ||
           answer.RawResponse.find("<EnableCascadeEvent />") != std::string::npos;
}

void AbstractGameEventStrategy::bookCoins() {
    if (_unbooked) core.proxy<BalanceProxy>().updateAfterSpin(_requested, *_unbooked);
}

void AbstractGameEventStrategy::book(bool isLast) {
    if (!_unbooked) return;
    bookCoins();
    if (isCascading(*_unbooked) && !isLast) return;
    const auto news = core.proxy<OverlayProxy>().gatherNews();
    announceProgress(core, std::exchange(_unbooked, nullptr));
}

void announceProgress(rt::Core& core, const Ref<GameProgressEventResult>& result) {
    const auto& known = core.proxy<LevelProgressProxy>().levelProgress();
    if (known && result->NewXp < known->currentXp) return;
    core.proxy<PlayerProfileProxy>().hasPlayedSince = true;
    core.send(NotesGameState::UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN, result);
    if (!result->NewPlayerAchievements.empty())
        core.send(NotesAchievements::UPDATE_ACHIEVEMENTS, result->NewPlayerAchievements);
}

void AbstractGameEventStrategy::bookAll() {
    book(true);
    core.proxy<OverlayProxy>().tellNews();
}

double AbstractGameEventStrategy::playersCoins() const {
    return _unbooked ? double(_unbooked->NewCoins) : core.proxy<BalanceProxy>().balance();
}

// ---- Slots that are code modules

namespace {

constexpr struct {
    const char* route;
    Note<rt::Value> note;
} SOCIAL_REQUESTS[] = {{"GetFriendsRequest", NotesSlotSocialRequests::GET_FRIENDS},
                       {"GetFriendsByIdRequest", NotesSlotSocialRequests::GET_FRIENDS_BY_ID},
                       {"SendCoinsRequest", NotesSlotSocialRequests::SEND_COINS},
                       {"SendOpenGiftRequest", NotesSlotSocialRequests::SEND_OPEN_GIFT}};

constexpr const char* HIDDEN_HOARD = "HiddenHoard";  // this game's requests hold a different id

class CommsBridge final : public ICommsBridge {
public:
    explicit CommsBridge(OverlayProxy& overlays) : _overlays(overlays) {}
    Ref<rt::Object> holdNews() override { return _overlays.holdNews(); }

private:
    OverlayProxy& _overlays;
};

class ModuleSlotEventStrategy final : public AbstractGameEventStrategy {
public:
    using AbstractGameEventStrategy::AbstractGameEventStrategy;

    void connect() override {
        using Self = ModuleSlotEventStrategy;
        _bridge->sender.add(this, &Self::requested);
        _bridge->socialSender.add(this, &Self::sociallyRequested);
        _bridge->updateBalance.add(this, &Self::chargeWager);
        _bridge->countUpWinnings.add(this, &Self::countUpWinnings);
        _bridge->spinComplete.add(this, &Self::completeSpin);
        activeSlot->setCommsBridge(_bridge);
    }
    void resetGame() override { _bridge->resetGame.dispatch(); }
    void sendToGame(const Ref<rt::Xml>& document) override {
        if (activeSlot->supports(SlotCapability::REQUIRES_PLAYER_BALANCE))
            document->root().append("ClientPlayerBalance").setText(rt::numberText(playersCoins()));
        _bridge->responder.dispatch(document);
    }

private:
    void requested(rt::Value parameters) {
        // Remembers the player's coin size and bet lines, to choose them again after the next handshake.
        if (double size = parameters[Keys::COIN_SIZE].toReal(); size > 0) _coinSize = rt::numberText(size);
        if (rt::String lines = parameters[Keys::WAGER_LINE].toText(); !lines.empty()) _betLines = lines;
        if (activeSlot->id() == HIDDEN_HOARD && !parameters[Keys::GAME_SKIN].text().empty())
            parameters.set(Keys::GAME_SKIN, HIDDEN_HOARD);
        request(parameters);
    }

    void sociallyRequested(const rt::Value& parameters) const {
        const std::string type = parameters[SocialRequestKeys::TYPE].text();
        for (const auto& [route, note] : SOCIAL_REQUESTS)
            if (type == route) return core.send(note, parameters);
        logger<ModuleSlotEventStrategy>().warning("No Notification mapped to SocialRequest [" + type + "]");
    }

    double coinWeight() const override {
        return activeSlot->supports(SlotCapability::IS_PENCE_BASED) ? 1 : 100;
    }

    int linesOf(const rt::String& flags) const override {
        return WagerLineHelper::getNumberOfLinesWagered(flags);
    }

    void adaptHandshake(rt::Xml::Node root) override {
        if (root.name() == "Handshake") {
            if (std::ranges::count(StringTools::split(root.child("CoinSizes").text(), ','), _coinSize))
                setChild(root, "DefaultCoinSize", _coinSize);
            auto flags = StringTools::split(_betLines, ',');
            auto lines = std::count(flags.begin(), flags.end(), "1");
            if (lines && double(lines) <= rt::toNumber(root.child("AvailableBets").text()))
                setChild(root, "CurrentBets", std::to_string(lines));
        }
        adaptOlderHandshake(root);
    }
    static void setChild(rt::Xml::Node parent, const char* name, const std::string& text) {
        auto child = parent.child(name);
        (child ? child : parent.append(name)).setText(text);
    }
    void adaptOlderHandshake(const rt::Xml::Node& root) const {
        if (auto sizes = root.child("SetCoinSizesEvent"); sizes && !_coinSize.empty())
            for (const std::string& size : StringTools::split(sizes.attribute("coinSizes"), ','))
                if (rt::toNumber(size) == rt::toNumber(_coinSize)) {
                    sizes.setAttribute("defaultCoinSize", size);
                    break;
                }
        if (auto bets = root.child("SetBetsEvent"); bets && !_betLines.empty()) {
            auto flags = StringTools::split(_betLines, ',');
            bool areFlags = std::all_of(flags.begin(), flags.end(),
                                        [](const std::string& flag) { return flag == "0" || flag == "1"; });
            if (areFlags && flags.size() == StringTools::split(bets.attribute("availableBets"), ',').size())
                bets.setAttribute("currentBets", _betLines);
        }
    }

    const Ref<ICommsBridge> _bridge = rt::make<CommsBridge>(core.proxy<OverlayProxy>());
    std::string _coinSize, _betLines;
};

}  // namespace

Ref<AbstractGameEventStrategy> createStrategy(rt::Core& core, const Ref<ActiveSlot>& slot) {
    if (auto page = slot.as<MobileTesselActiveSlot>()) return rt::make<TesselSlotEventStrategy>(core, page);
    return rt::make<ModuleSlotEventStrategy>(core, slot);
}

}  // namespace kelo
