// One call of the web gateway: a method by name, its argument, and the answer as JSON.
#pragma once

#include <string>
#include <string_view>

#include "platform/base/owner.h"
#include "platform/base/value.h"

namespace solvane {

// What a call is answered with: {this, &Shop::onAnswer} or {this, [this](const Value& answer) { … }}.
//
// Mostly an object whose `ret` is 0 when all went well; some calls answer with a list, a number or true. A gateway that
// refuses gives {"error": 110}, a text that isn't JSON {"error": 119}: test the kind before you take anything out.
using Answer = Callback<const Value&>;

bool succeeded(const Value& answer);  // an object whose `ret` is 0

struct GatewayCall {
    std::string_view method;  // "GameMember.load"
    std::string_view event;   // a name of PHPEvent, raised with the text before `answer` is called; "" = none
    const Value* param = nullptr;
    // The argument holds names or numbers that no log may show.
    bool secret = false;
};

struct PostBase {
    // Sends it in the name of whoever is logged in now. Each call gets its own answer, whatever else is under way. When
    // the network fails `failed` is called instead, once. After a log-out neither is: the next player hears nothing.
    static void loaderURL(const GatewayCall& call, const Answer& answer, const Callback<>& failed);
    static Value genParam(const GatewayCall& call);  // the envelope in which it travels
};

// The same; but without `failed` a failure passes in silence, and with it the player is told first.
void askGateway(std::string_view method, std::string_view event, const Answer& answer, const Callback<>& failed);
void askGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer,
                const Callback<>& failed);

}  // namespace solvane
