// One call of the web gateway: a method by name, its argument, and the answer as JSON.
#pragma once

#include <string>
#include <string_view>

#include "game/shell/reply.h"
#include "platform/base/value.h"

namespace solvane {

// What a call is answered with: {this, &Shop::onAnswer} or {this, [this](const Value& answer) { … }}. See shell/reply.h
// for who must hear that no answer has come.
//
// Mostly an object whose `ret` is 0 when all went well; some calls answer with a list, a number or true. A gateway that
// refuses gives {"error": 110}, a text that isn't JSON {"error": 119}: test the kind before you take anything out.
using Answer = Reply<Value>;

bool succeeded(const Value& answer);  // an object whose `ret` is 0

struct GatewayCall {
    std::string_view method;  // "GameMember.load"
    std::string_view event;   // a name of PHPEvent, raised with the text before `answer` is called; "" = none
    const Value* param = nullptr;
    // The argument holds names or numbers that no log may show.
    bool secret = false;
    // Changes what the player owns (data/deeds.h): lost at once while it is in doubt what has come of the last one, and
    // when its answer can't be read. An answer whose asker has gone is booked by asking what the player owns.
    bool isDeed = false;
    // Tells what deeds change. An answer that one has crossed may be older than it: it counts as lost, as one that
    // can't be read. Then all that the player owns is asked for, unless the asker hears of it and asks again.
    bool tellsBooks = false;
};

struct PostBase {
    // Sends it in the name of whoever is logged in now. Each call gets its own answer, whatever else is under way.
    static void loaderURL(const GatewayCall& call, const Answer& answer);
    static Value genParam(const GatewayCall& call);  // the envelope in which it travels
};

void askGateway(std::string_view method, std::string_view event, const Answer& answer);
void askGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer);
// The same for a deed.
void performAtGateway(std::string_view method, std::string_view event, const Answer& answer);
void performAtGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer);
// The same for what deeds change.
void readBooks(std::string_view method, std::string_view event, const Answer& answer);
void readBooks(std::string_view method, std::string_view event, const Value& param, const Answer& answer);

}  // namespace solvane
