#pragma once
#include <string>

#include "common/contracts/Envelope.hpp"

namespace kelo {

// An error as the app passes it around: in notifications, on signals and between the lobby and the console.
class Q9Error : public rt::Object {
public:
    enum Code : unsigned {
        // from the servers
        SESSION_EXPIRED = 1003,
        INVALID_GAME_SPECIFICATION = 7102,
        NO_SERVER_AFFINITY = 100001,
        GATE_KEEPER_IS_STOPPED = 100003,
        STATE_NOT_AVAILABLE = 100004,
        // from the device
        IO_ERROR = 2032,  // a load got no answer
        // from the app itself
        LOAD_LOCALE_ERROR = 9000,
        LOAD_GAME_ERROR = 9002,
        LOAD_DISCOVERY_SERVICE_ERROR = 9003,
        LOAD_LOBBY_SERVICE_ERROR = 9004,
        GET_SESSION_FAULT = 9101,
        AMF_SERVICE_FAULT = 9102,
        AMF_SERVICE_TIMEOUT = 9103,
        GET_PLAYER_PROFILE_FAULT = 9217,
        PLATFORM_GET_INITIAL_DATA_ERROR = 9301,
    };

    explicit Q9Error(unsigned code, std::string text = {}, rt::Value rawInfomation = {});
    static rt::Ref<Q9Error> fromResponse(const BaseResponse* response);

    unsigned code() const { return _code; }
    const std::string& text() const { return _text; }
    const rt::Value& rawInfomation() const { return _rawInfomation; }  // details or the error behind this one
    Date date() const { return _date; }

    std::string toString() const;

private:
    unsigned _code;
    std::string _text;
    rt::Value _rawInfomation;
    Date _date;
};

}  // namespace kelo
