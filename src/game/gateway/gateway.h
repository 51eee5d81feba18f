// One call of the web gateway: a method by name, its argument, and the answer as JSON.
#pragma once
#include <functional>
#include <string_view>

#include "game/data/holdings.h"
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
    const Value& param;       // null: the method takes none
    // The argument holds names or numbers that no log may show.
    bool secret = false;
    bool isOnce = false;  // it changes something, which mustn't be done twice
};

// Each sends a call in the name of whoever is logged in now. It gets its own answer, whatever else is under way.
class PostBase {
  public:
    // What it tells of the player's may be older than a change that it has crossed. Then it counts as lost, as an
    // {"error"}, and is asked for anew.
    static void ask(const GatewayCall& call, const Answer& answer, Holdings tells = 0);
    // One that changes something of the player's (data/pendingchanges.h). It is lost at once while nobody knows what
    // has come of the last one, and when its answer can't be read. Where the asker has gone, who would have booked it,
    // that is asked for.
    static void perform(GatewayCall call, const Answer& answer, Holdings parts);

  private:
    using Check = std::function<bool(const Value* reply)>;  // whether it is heard; none when no answer has come
    static void loaderURL(const GatewayCall& call, const Answer& answer, const Check& counts);
    static Value genParam(const GatewayCall& call);  // the envelope in which it travels
};

void askGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer,
                Holdings tells = 0);
// The same for one that changes something: the player's belongings, and what is named here.
void performAtGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer,
                      Holdings besides = 0);

}  // namespace solvane
