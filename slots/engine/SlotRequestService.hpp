#pragma once
#include <memory>

#include "features/slot/CommsBridge.hpp"
#include "slots/engine/SpinProtocol.hpp"

namespace slots {

// The game's end of the bridge to the lobby. It sends the game's requests, and announces the responses as signals.
class SlotRequestService : public rt::Object {
public:
    explicit SlotRequestService(std::string gameSkin, std::unique_ptr<const ResponseReader> reader =
                                                          std::make_unique<ResponseReader>());

    rt::Signal<Ref<HandshakeResponseVO>> sigHandShakeResponse;  // the first one after the start or a reset
    rt::Signal<Ref<HandshakeResponseVO>> sigCoinSizeUpdate;  // a later handshake: only its coin sizes count
    rt::Signal<Ref<SpinResponseVO>> sigSpinResponse;
    rt::Signal<Ref<rt::Xml>> sigOtherResponse;  // documents that the engine doesn't know
    rt::Signal<> sigAppReset;                   // open requests will not be answered any more
    rt::Signal<bool> sigAppActivation, sigAppDebugMode;

    // The first handshake is requested as soon as both of these have been called.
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
    bool _isSpinOpen = false;  // a spin request waits for its response
};

}  // namespace slots
