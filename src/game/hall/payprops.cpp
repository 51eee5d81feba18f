#include "game/hall/payprops.h"

#include "game/data/goodslist.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"

namespace solvane {

void fetchPayProps() {
    Remoting::instance().backBTProp({}, {&Application::instance(), [](const Value& reply) {
                                             if (succeeded(reply))
                                                 GoodsList::instance().setPayPorps(asText(member(reply, "props")));
                                         }});
}

}  // namespace solvane
