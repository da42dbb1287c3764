#pragma once
#include <map>

#include "common/utils/Enumeration.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/record/Record.hpp"
#include "runtime/value/Value.hpp"

// Messages of the day: pictures with which the operator tells the player something. The content service chooses them
// for the player. Offers may contain messages, too; these are called financial.

namespace kelo {

enum class ControlMessageImageType { POPUP, LOBBY };  // where the message is shown
constexpr auto textsOf(ControlMessageImageType) {
    return Texts{"Popup", "Lobby"};
}

enum class MessageImageSize { FULL_SIZE, HALF_SIZE };
constexpr auto textsOf(MessageImageSize) {
    return Texts{"FullSize", "HalfSize"};
}

// One message (no interface, in spite of the name).
class IControlMessage final : public rt::Object {
public:
    std::string id;
    ControlMessageImageType place{};
    std::string clickType, clickAddress;  // where a tap leads
    int displayFrequency = 0;             // how many times a day the message may be shown; 0: always
    rt::Value images;                     // the addresses of its pictures in the player's language

    std::string getImageUrl(MessageImageSize size = MessageImageSize::FULL_SIZE) const;
    std::string getHash() const;  // identifies the message in what the device stores
};
using MOTDLocalisedImageMessage = IControlMessage;

struct ControlMessageData {
    rt::List<IControlMessage> messages;
};

class QuarryV6MOTDJsonParser {
public:
    explicit QuarryV6MOTDJsonParser(std::string_view language, bool isGameControl = false);
    // Leaves out messages that can't be read or that have no picture for the player's language.
    ControlMessageData parse(std::string_view text) const;

private:
    rt::Ref<IControlMessage> read(const rt::Value& entry) const;

    rt::Value get(const rt::Value& entry, std::string_view name) const;

    const std::string _language;
    const bool _isGameControl;
};

// The messages, and how many times each has been shown today. The device stores these counts.
class MOTDProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "MOTDProxy";
    using Messages = rt::List<IControlMessage>;
    void onRegister() override;

    void setMessages(Messages messages) { _messages = std::move(messages); }
    void setFinancialMessages(Messages messages) { _financialMessages = std::move(messages); }

    // The messages for this place that may be shown again today.
    Messages getActiveMessages(ControlMessageImageType place = ControlMessageImageType::POPUP) const;
    Messages getActiveFinancialMessages(ControlMessageImageType place = ControlMessageImageType::POPUP) const;
    void countShown(const IControlMessage& message);

    bool shouldShowMOTDs = false;  // the player has not seen the messages of this visit yet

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

}  // namespace kelo
