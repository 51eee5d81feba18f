// Logging in to the three servers, and staying there.
#pragma once
#include <string>
#include <vector>

#include "game/net/wire.h"

namespace solvane {

namespace toGame {

struct Login {
    static constexpr int id = Command::CLIENT_COMMAND_LOGON;
    std::uint32_t mid = 0;
    std::string key;
    int level = 0;
    std::string babyName;
    void fields(auto& w) {
        w.i32(mid);
        w.str(key);
        w.i32(level);
        w.str(babyName);
    }
};
using KeepAlive = EmptyMessage<Command::CLIENT_CMD_KEEP_ALIVE>;

}  // namespace toGame

namespace fromGame {

struct LoginDone {
    static constexpr int id = Command::SERVER_COMMAND_LOGIN_SUCCESSFUL;
    std::vector<int> unused;
    std::string unusedText;
    int onlineSeconds = 0;
    void fields(auto& w) {
        w.rows32(unused);
        w.str(unusedText);
        w.i32(onlineSeconds);
    }
};
using LoginRepeat = EmptyMessage<Command::SERVER_COMMAND_SYSTEM_REPEAT>;  // the account has logged in elsewhere
using ServerBusy = EmptyMessage<Command::SERVER_IS_BUSY>;

}  // namespace fromGame

namespace toBattle {

struct Login {
    static constexpr int id = Command::CMD_REQ_LOGIN;
    std::uint32_t mid = 0;
    std::string key, charInfo, babyName;
    void fields(auto& w) {
        w.u32(mid);
        w.str(key, charInfo, babyName);
    }
};

}  // namespace toBattle

namespace fromBattle {

struct Login {
    static constexpr int id = Command::CMD_CONNECTSUCCESS;
    std::string versions;
    int exp = 0;
    std::string btprop;    // pay props carried into battle, joined by "|"
    std::string goodsStr;  // worn items as JSON
    int rank = 0;
    void fields(auto& w) {
        w.str(versions);
        w.i32(exp);
        w.str(btprop, goodsStr);
        w.i32(rank);
    }
    // Not on the wire: the callbacks of Login hear a refusal too.
    int ret = 0;  // 1 = refused, for errCode
    int errCode = 0;
};
struct LoginFailed {
    static constexpr int id = Command::CMD_LOGIN_FAIN;
    int errCode = 0;
    void fields(auto& w) { w.i32(errCode); }
};

}  // namespace fromBattle

namespace toCopy {

struct Login {
    static constexpr int id = Command::COPY_CLIENT_LOGIN;
    std::uint32_t uid = 0;
    std::string key, babyName;
    void fields(auto& w) {
        w.i32(uid);
        w.str(key, babyName);
    }
};

}  // namespace toCopy

namespace fromCopy {

struct Login {
    static constexpr int id = Command::COPY_SERVER_LOGIN;
    int result = 0;
    void fields(auto& w) { w.i32(result); }
};

}  // namespace fromCopy
}  // namespace solvane
