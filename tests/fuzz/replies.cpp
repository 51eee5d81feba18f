// Whatever a server sends, the client lives on. The first byte of an input names the server, the rest is its stream.
//
//     fuzz_replies                  a short run, as ./test makes it
//     fuzz_replies 1000000          so many inputs; each is made from its number alone
//     fuzz_replies 1 4711           the one with this number again
//
// Inputs are good replies with some bytes changed, cut or repeated. The entry point is the usual one, so that other
// fuzzers can drive it, too.
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <random>

#include "game/data/logindata.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/net/messages/all.h"
#include "harness/memory.h"
#include "platform/base/typed.h"
#include "platform/client.h"
#include "platform/loop.h"

using namespace solvane;

namespace {

constexpr int inputsOfAClient = 200;  // its bag and its players grow meanwhile

struct Home {
    Client client;
    Client::Scope scope{client};
    ScriptedTcp& net = client.use<TcpNetwork>(std::make_unique<ScriptedTcp>());
    Home() {
        client.use<TimeSource>(std::make_unique<ManualTime>());
        net.acceptAll = true;
        LoginData::instance().login(7, "key");
    }
    void hear(BaseServer& server, std::string stream) {
        server.init("server", 1);
        server.connect();
        FrameLoop::instance().pass();
        net.last().receive(std::move(stream));
        FrameLoop::instance().pass();
        server.close();
        net.peers.clear();
    }
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static std::unique_ptr<Home> home;
    static int inputs = 0;
    if (inputs++ % inputsOfAClient == 0) {
        home = nullptr;  // two at once would end in the wrong order
        home = std::make_unique<Home>();
    }
    if (size == 0) return 0;
    std::string stream(reinterpret_cast<const char*>(data) + 1, size - 1);
    switch (data[0] % 4) {
        case 0:
            home->hear(GameServer::instance(), std::move(stream));
            break;
        case 1:
            home->hear(BattleServer::instance(), std::move(stream));
            break;
        case 2:
            home->hear(CopyServer::instance(), std::move(stream));
            break;
        default:
            typedDecode(stream);  // records, once they are unpacked
    }
    return 0;
}

namespace {

std::vector<std::string> goodInputs() {
    std::vector<std::string> inputs;
    auto frames = [&]<class List>(char server, List) {
        List::each([&]<class M>() { inputs.push_back(server + writeFrame(M::id, writeBody(M{}))); });
    };
    frames(0, GameReplies{});
    frames(1, BattleReplies{});
    frames(2, CopyReplies{});
    const Value records = Value::parse(R"([[1,3.5,"a",null,true],[10000,{"x":[1,[2,[3]]]}],-1])");
    inputs.push_back('\3' + typedEncode(records));
    inputs.push_back('\1' + writeFrame(fromBattle::Move::id,
                                       writeBody(fromBattle::Move{std::make_shared<const Value>(records), 2})));
    return inputs;
}

std::string damaged(const std::vector<std::string>& good, unsigned number) {
    std::minstd_rand chance(number + 1);
    chance();
    auto roll = [&](std::size_t most) { return std::uniform_int_distribution<std::size_t>(0, most)(chance); };
    std::string input = good[roll(good.size() - 1)];
    for (std::size_t n = roll(3); n > 0; --n) input += good[roll(good.size() - 1)].substr(1);
    if (roll(2) == 0) {
        const char letter = static_cast<char>(roll(255));
        const std::size_t times = roll(60);
        input.insert(1 + roll(input.size() - 1), times, letter);
    }
    for (std::size_t n = roll(8); n > 0; --n) {
        input[1 + roll(input.size() - 2)] = static_cast<char>(roll(1) ? roll(4) : roll(255));
    }
    if (roll(5) == 0) input.resize(1 + roll(input.size() - 1));
    return input;
}

}  // namespace

#ifndef SOLVANE_FUZZER

#ifdef SOLVANE_ADDRESS_CHECKER
#include <sanitizer/common_interface_defs.h>
#include <unistd.h>
#endif

static unsigned current = 0;

// The game's own log goes nowhere, a checker's report stays, with the number of the input.
static void quiet() {
#ifdef SOLVANE_ADDRESS_CHECKER
    static const int report = dup(STDERR_FILENO);
    __sanitizer_set_report_fd(reinterpret_cast<void*>(static_cast<std::intptr_t>(report)));
    __sanitizer_set_death_callback([] { dprintf(report, "input %u\n", current); });
#endif
    if (!std::freopen("/dev/null", "w", stderr)) std::abort();
}

int main(int count, char** words) {
    const unsigned inputs = count > 1 ? static_cast<unsigned>(std::atoi(words[1])) : 5000;
    const unsigned first = count > 2 ? static_cast<unsigned>(std::atoi(words[2])) : 0;
    quiet();
    const std::vector<std::string> good = goodInputs();
    for (current = first; current < first + inputs; ++current) {
        const std::string input = damaged(good, current);
        LLVMFuzzerTestOneInput(reinterpret_cast<const std::uint8_t*>(input.data()), input.size());
    }
    std::printf("checked\n");
}
#endif
