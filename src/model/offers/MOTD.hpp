#pragma once
#include <map>

#include "common/utils/Enumeration.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/record/Record.hpp"
#include "runtime/value/Value.hpp"

// What the operator has to tell today: pictures, chosen for the player by the content service. Offers may bring some of
// their own.

namespace kelo {

enum class ControlMessageImageType { POPUP, LOBBY };  // where it stands
constexpr auto textsOf(ControlMessageImageType) {
    return Texts{"Popup", "Lobby"};
}

enum class MessageImageSize { FULL_SIZE, HALF_SIZE };
constexpr auto textsOf(MessageImageSize) {
    return Texts{"FullSize", "HalfSize"};
}

// No interface, in spite of its name.
class IControlMessage final : public rt::Object {
public:
    std::string id;
    ControlMessageImageType place{};
    std::string clickType, clickAddress;  // where a tap leads
    int displayFrequency = 0;             // how often a day it is shown; 0: always
    rt::Value images;                     // in the player's language

    std::string getImageUrl(MessageImageSize size = MessageImageSize::FULL_SIZE) const;
    std::string getHash() const;  // names it on the device
};
using MOTDLocalisedImageMessage = IControlMessage;

struct ControlMessageData {
    rt::List<IControlMessage> messages;
};

class QuarryV6MOTDJsonParser {
public:
    explicit QuarryV6MOTDJsonParser(std::string_view language, bool isGameControl = false);
    // What can't be read, or has no picture for the player, is left out.
    ControlMessageData parse(std::string_view text) const;

private:
    rt::Ref<IControlMessage> read(const rt::Value& entry) const;

    rt::Value get(const rt::Value& entry, std::string_view name) const;

    const std::string _language;
    const bool _isGameControl;
};

// The messages, and how often each has been shown today, which the device remembers.
class MOTDProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "MOTDProxy";
    using Messages = rt::List<IControlMessage>;
    void onRegister() override;

    void setMessages(Messages messages) { _messages = std::move(messages); }
    void setFinancialMessages(Messages messages) { _financialMessages = std::move(messages); }

    // Of that place, unless they have been shown often enough.
    Messages getActiveMessages(ControlMessageImageType place = ControlMessageImageType::POPUP) const;
    Messages getActiveFinancialMessages(
        ControlMessageImageType place = ControlMessageImageType::POPUP) const;  // those of offers
    void countShown(const IControlMessage& message);

    bool shouldShowMOTDs = false;  // those of this visit are still to come

private:
    struct Count {
        std::string day;
        int times = 0;
    };
    Messages activeOf(const Messages& messages, ControlMessageImageType place) const;
    int timesToday(const IControlMessage& message) const;

    Messages _messages, _financialMessages;
    std::map<std::string, Count> _counts;  // by the messages' hashes
};

class ResetMOTDProxyCommand : public rt::Simple<> {  // the player leaves
    void run() override;
};

}  // namespace kelo
