#include "signin.h"

#include <nlohmann/json.hpp>

namespace solvane::standin {

SignInRules::SignInRules(Stage& stage) : Feature(stage) {
    onMethod("GameSignin.get_v2sign_info", &SignInRules::calendar);
}

Value SignInRules::calendar(Account&, const Value&) { return {{"ret", 0}, {"data", {"0", 1, 0, 0, Value::array()}}}; }

}  // namespace solvane::standin
