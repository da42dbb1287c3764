#pragma once
#include <memory>

#include "features/slot/CommsBridge.hpp"
#include "slots/engine/SpinProtocol.hpp"

namespace slots {

// A game's side of the bridge: requests go out, documents come in as signals.
class SlotRequestService : public rt::Object {
public:
    explicit SlotRequestService(std::string gameSkin, std::unique_ptr<const ResponseReader> reader =
                                                          std::make_unique<ResponseReader>());

    rt::Signal<Ref<HandshakeResponseVO>> sigHandShakeResponse;  // the first since the start or a reset
    rt::Signal<Ref<HandshakeResponseVO>> sigCoinSizeUpdate;     // a later one: only its coin sizes are news
    rt::Signal<Ref<SpinResponseVO>> sigSpinResponse;
    rt::Signal<Ref<rt::Xml>> sigOtherResponse;  // what only the game can read
    rt::Signal<> sigAppReset;                   // nothing that is still out will be answered
    rt::Signal<bool> sigAppActivation, sigAppDebugMode;

    // The game asks for a handshake as soon as it has both.
    void setCommsBridge(const Ref<kelo::ICommsBridge>& bridge);
    void setApplicationInitialized();

    void sendSpinRequest(const SpinRequest& spin);
    void sendFeatureChoice(const std::string& featureName);
    void sendBonusGameRequest(const rt::Value& fields);
    void sendBalanceUpdateRequest();
    void sendCountUpWinningsRequest();
    void sendSpinCompleteUpdateRequest();
    Ref<rt::Object> holdNews() { return _bridge->holdNews(); }

private:
    void requestHandshake();
    void read(const Ref<rt::Xml>& document);
    void readHandshake(const rt::Xml::Node& answer);
    void readSpin(const rt::Xml::Node& answer);
    void reset();

    const std::string _gameSkin;
    const std::unique_ptr<const ResponseReader> _reader;
    Ref<kelo::ICommsBridge> _bridge;
    bool _isInitialized = false, _hasBegun = false;
    bool _isSpinOpen = false;  // it has left and waits for its answer
};

}  // namespace slots
