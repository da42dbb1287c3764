#include "slots/engine/SlotRequestService.hpp"

namespace slots {

SlotRequestService::SlotRequestService(std::string gameSkin, std::unique_ptr<const ResponseReader> reader)
    : _gameSkin(std::move(gameSkin)), _reader(std::move(reader)) {}

void SlotRequestService::setCommsBridge(const Ref<kelo::ICommsBridge>& bridge) {
    _bridge = bridge;
    _bridge->responder.add(this, &SlotRequestService::read);
    _bridge->resetGame.add(this, &SlotRequestService::reset);
    if (_isInitialized) requestHandshake();
}

void SlotRequestService::setApplicationInitialized() {
    _isInitialized = true;
    if (_bridge) requestHandshake();
}

// ---- Out

void SlotRequestService::requestHandshake() {
    _bridge->sender.dispatch(handshakeRequest(_gameSkin));
}

void SlotRequestService::sendSpinRequest(const SpinRequest& spin) {
    _isSpinOpen = true;
    _bridge->sender.dispatch(spinRequest(_gameSkin, spin));
}

void SlotRequestService::sendFeatureChoice(const std::string& featureName) {
    _bridge->sender.dispatch(featureRequest(_gameSkin, featureName));
}

void SlotRequestService::sendBonusGameRequest(const rt::Value& fields) {
    _bridge->sender.dispatch(bonusGameRequest(_gameSkin, fields));
}

void SlotRequestService::sendBalanceUpdateRequest() {
    _bridge->updateBalance.dispatch();
}

void SlotRequestService::sendCountUpWinningsRequest() {
    _bridge->countUpWinnings.dispatch();
}

void SlotRequestService::sendSpinCompleteUpdateRequest() {
    _bridge->spinComplete.dispatch();
}

// ---- In

void SlotRequestService::read(const Ref<rt::Xml>& document) {
    const rt::Xml::Node root = document->root();
    if (rt::Xml::Node debug = root.child("DebugMode")) sigAppDebugMode.dispatch(debug.text() == "1");
    if (root.child("ApplicationActivated"))
        sigAppActivation.dispatch(true);
    else if (root.child("ApplicationDeactivated"))
        sigAppActivation.dispatch(false);
    else if (root.child("UpdateCoinSizes"))
        requestHandshake();
    else if (root.name() == "Handshake")
        readHandshake(root);
    else if (root.name() == "SpinResult")
        readSpin(root);
    else if ((!_hasBegun || _isSpinOpen) && sigOtherResponse.empty() && root.name() != "Events")
        rt::fail(0, "No game can go on with the answer " + root.name());  // or the game would wait forever
    else
        sigOtherResponse.dispatch(document);
}

void SlotRequestService::readSpin(const rt::Xml::Node& answer) {
    _isSpinOpen = false;
    sigSpinResponse.dispatch(_reader->readSpin(answer));
}

void SlotRequestService::readHandshake(const rt::Xml::Node& answer) {
    auto handshake = _reader->readHandshake(answer);
    if (_hasBegun) return sigCoinSizeUpdate.dispatch(handshake);
    if (!handshake->coinSizes || !handshake->betLines)
        rt::fail(0, "The first handshake has no coin sizes or no bet lines");
    _hasBegun = true;
    sigHandShakeResponse.dispatch(handshake);
}

void SlotRequestService::reset() {
    _hasBegun = _isSpinOpen = false;
    sigAppReset.dispatch();
    requestHandshake();
}

}  // namespace slots
