// What the gateway tells of players, for the client and the stand-ins: see valuewire.h.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/data/records.h"

namespace solvane {

// The account, at the start.
struct UserRecord {
    std::uint32_t mid = 0;
    std::string name;
    int sex = 0;
    double firstLogTime = 0;
    int hasRole = 1;  // 0: no ant yet
    std::string webSid;
    std::string reside = "保密";
    int loginDays = 0;
    void fields(auto& w) {
        w.u32(mid);
        w.str(name);
        w.i32(sex);
        w.skip(3);
        w.real(firstLogTime);
        w.skip(1);
        w.i32(hasRole);
        w.skip(1);
        w.str(webSid);
        w.skip(2);
        w.str(reside);
        w.skip(1);
        w.i32(loginDays);
    }
};

// The ant. An answer may leave out what it hasn't changed.
struct RoleRecord {
    std::optional<std::uint32_t> mid;
    std::optional<std::string> babyName, appearance;
    std::optional<int> babySex, exp, win, fail, runaway, kill;
    std::optional<int> freshpack;  // 0 = the first lesson still waits
    void fields(auto& w) {
        w.named("mid", mid);
        w.named("mrolename", babyName);
        w.named("appearance", appearance);
        w.named("mgender", babySex);
        w.named("mpoint", exp);
        w.named("mwinning", win);
        w.named("mfailure", fail);
        w.named("mflee", runaway);
        w.named("mkill", kill);
        w.named("freshpack", freshpack);
    }
};

// Here too, what is left out stays.
struct Balances {
    std::optional<double> gold, freeCoin, kestuCoin, aucteCoin;
    void fields(auto& w) {
        w.named("currency", gold);
        w.named("excertificate", freeCoin);
        w.named("kestucurrency", kestuCoin);
        w.named("auctecoin", aucteCoin);
    }
};
struct BalanceList : Balances {
    void fields(auto& w) {
        w.real(gold);
        w.skip(1);
        w.real(freeCoin, kestuCoin);
        w.skip(1);
        w.real(aucteCoin);
    }
};

// What a request has brought. Without a role or balances it has failed.
struct Gains {
    std::optional<RoleRecord> role;
    std::optional<Balances> account;
    std::vector<GoodsRecord> goods;
    void fields(auto& w) {
        w.row(role, account);
        w.goods(goods);
    }
};

// Anybody, with what the ant wears.
struct PlayerCard {
    std::uint32_t mid = 0;
    RoleRecord role;
    std::vector<GoodsRecord> worn;
    void fields(auto& w) {
        w.i32(mid);
        w.row(role);
        w.goods(worn);
    }
};

// Anybody, as unions list their members, applicants and inviters.
struct UnionMembership {
    int cid = 0;
    std::string cname;
    int position = 0, mdevote = 0, mhonour = 0;
    void fields(auto& w) {
        w.named("cid", cid);
        w.named("cname", cname);
        w.named("position", position);
        w.named("mdevote", mdevote);
        w.named("mhonour", mhonour);
    }
};
struct MemberRow {
    std::uint32_t mid = 0;
    std::string name;
    int sex = 0;
    std::string img, babyName;
    int babySex = 0;
    std::string appearance;
    int exp = 0, win = 0, fail = 0, runaway = 0, online = 0;
    int born = 0;  // Unix time, s
    std::string reside, webSid;
    std::optional<UnionMembership> concerned;  // a union that the row is about
    std::optional<UnionMembership> own;        // none while the player is no member
    std::vector<GoodsRecord> worn;
    void fields(auto& w) {
        w.u32(mid);
        w.str(name);
        w.i32(sex);
        w.str(img, babyName);
        w.i32(babySex);
        w.str(appearance);
        w.i32(exp, win, fail, runaway, online, born);
        w.str(reside, webSid);
        w.row(concerned, own);
        w.goods(worn);
    }
};

// How a mission stands.
struct MissionRow {
    enum State { running, finished, rewarded };
    struct Count {
        int smsid = 0, times = 0;  // of a goal
        void fields(auto& w) {
            w.skip(1);
            w.i32(smsid, times);
        }
    };
    int dataBaseID = 0, msid = 0;
    int state = running;
    std::vector<Count> counts;
    void fields(auto& w) {
        w.i32(dataBaseID, msid, state);
        w.skip(1);
        w.rows(counts);
    }
};

// The cycle of the daily sign-in.
struct DayReward {
    enum Type { gold = 1, paidCoin = 2, item = 3 };
    int days = 0;  // from 1
    int reward_type = 0, count = 0;
    int pcate = 0, pframe = 0;  // of an item
    void fields(auto& w) {
        w.named("days", days);
        w.named("reward_type", reward_type);
        w.named("count", count);
        w.named("pcate", pcate);
        w.named("pframe", pframe);
    }
};
struct SignCalendar {
    std::string marks;           // a character for each day; '0' = not signed
    std::string lastDay, today;  // equal once today is signed
    int signedDays = 0;
    std::vector<DayReward> rewards;
    void fields(auto& w) {
        w.str(marks, lastDay, today);
        w.i32(signedDays);
        w.rows(rewards);
    }
};

}  // namespace solvane
