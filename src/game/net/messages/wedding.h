// Proposals, weddings, divorces and rings. Game server.
#pragma once
#include <string>
#include <vector>

#include "game/data/records.h"
#include "game/net/wire.h"

namespace solvane {

// What the numbers in these messages mean.
struct ProposeCode {
    enum { sent = 0, noProp = 1, senseless = 2, notSingle = 4, otherNotSingle = 5 };
};
struct ProposalAnswer {
    enum { refuse = 1, accept = 2 };
};
struct ProposalVerdict {  // "was" to whoever has proposed, "has" to whoever has answered
    enum { wasRefused = 1, wasAccepted, otherNotSingle, notSingle, lapsed, hasRefused, hasAccepted };
};
struct MarryCode {
    enum { refused = 0, celebrate = 1, wedded = 2 };
};
struct DivorceKind {
    enum { byAgreement = 1, byForce = 2 };  // with the prop and words; for paid coins
};
struct DivorceCode {
    enum { tooPoor = 0, divorced = 1, noProp = 2, single = 3, sent = 4 };
};
struct DivorceAnswer {  // and the verdict that both hear
    enum { agree = 1, refuse = 2 };
};

namespace toGame {

struct Propose {
    static constexpr int id = Command::CMD_CLIENT_SEND_POPMARRY;
    std::uint32_t uid = 0;  // to whom
    int onlyID = 0;         // the proposal item
    std::string word;
    void fields(auto& w) {
        w.i32(uid, onlyID);
        w.str(word);
    }
};
struct AnswerProposal {
    static constexpr int id = Command::CMD_CLIENT_SEND_POPMARRY_ANSWER;
    std::uint32_t uid = 0;  // who has proposed
    int type = 0;           // ProposalAnswer
    void fields(auto& w) { w.i32(uid, type); }
};
struct Marry {
    static constexpr int id = Command::CMD_CLIENT_SEND_MARRAY_ME;
    int type = 0;  // 1 … 3 the ceremony that an engaged player has chosen; 0 from a married one
    void fields(auto& w) { w.i32(type); }
};
using WeddingInfo = EmptyMessage<Command::CMD_CLIENT_GET_ENTER_WEDDING>;
struct Divorce {
    static constexpr int id = Command::CMD_CLIENT_SEND_DIVORCE_MSG;
    int type = 0;    // DivorceKind
    int onlyID = 0;  // the divorce item
    std::string word;
    void fields(auto& w) {
        w.i32(type);
        if (type != DivorceKind::byAgreement) return;
        w.i32(onlyID);
        w.str(word);
    }
};
struct AnswerDivorce {
    static constexpr int id = Command::CMD_CLIENT_SEND_DIVORCE_AGREE;
    int type = 0;  // DivorceAnswer
    void fields(auto& w) { w.i32(type); }
};
struct ExchangeRing {
    static constexpr int id = Command::CMD_CLIENT_SEND_EXCHANGE_RING;  // answered by RingExchanged
    int onlyID = 0;                                                    // the ring
    std::vector<int> roses;                                            // only ids of the heaps
    void fields(auto& w) {
        w.i32(onlyID);
        w.rows16(roses);
    }
};

}  // namespace toGame

namespace fromGame {

// `uid` is the other one, or whoever asked. Both hear what comes of it.
template <int Id>
struct WeddingReply {
    static constexpr bool isAlsoNews = true;
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int replyCode = 0;
    void fields(auto& w) { w.i32(uid, replyCode); }
    // Whoever has proposed hears a verdict too, which answers nothing. Some servers tell both by the same code.
    bool answers(const toGame::AnswerProposal& asked) const {
        return replyCode > ProposalVerdict::wasAccepted || uid == asked.uid;
    }
};
using Propose = WeddingReply<Command::CMD_SERVER_RECEIVE_IS_SEND_POPMARRY>;
using AnswerProposal = WeddingReply<Command::CMD_SERVER_RECEIVE_POPMARRY_ANSWER>;
using Marry = WeddingReply<Command::CMD_SERVER_RECEIVE_MARRAY_ME>;
using Divorce = WeddingReply<Command::CMD_SERVER_RECEIVE_IS_SEND_DIVORCEMSG>;
using AnswerDivorce = WeddingReply<Command::CMD_SERVER_RECEIVE_DIVORCE_AGREE>;

struct Proposal {
    std::uint32_t uid = 0;  // who proposes
    int time = 0;
    std::string word;
    void fields(auto& w) {
        w.i32(uid, time);
        w.str(word);
    }
};
struct ProposalReceived : Proposal {
    static constexpr int id = Command::CMD_SERVER_RECEIVE_POPMARRY;
};
struct ProposalsWaiting {
    static constexpr int id = Command::CMD_SERVER_PUSH_POPMARRY;
    std::vector<Proposal> marryArr;
    void fields(auto& w) { w.rows32(marryArr); }
};
struct MarryState {
    static constexpr int id = Command::CMD_SERVER_MARRY_STATE;
    std::uint32_t omid = 0;  // the partner
    int state = 0;           // 1 married, 2 engaged, 3 single
    void fields(auto& w) { w.i32(omid, state); }
};
struct WeddingInfo {
    static constexpr int id = Command::CMD_SERVER_RECEIVE_ENTER_WEDDING;
    std::uint32_t mid = 0, omid = 0;
    int weddingType = 0;  // −1 none possible, 0 none chosen, 1 … 3
    void fields(auto& w) { w.i32(mid, omid, weddingType); }
};
struct DivorceReceived {
    static constexpr int id = Command::CMD_SERVER_RECEIVE_DIVORCE_MSG;
    std::uint32_t mid = 0;
    std::string word;
    void fields(auto& w) {
        w.i32(mid);
        w.str(word);
    }
};
struct RingExchanged {
    static constexpr int id = Command::MERRY_RING_ZQ;
    std::uint32_t mid = 0;
    int isSuccess = 0;  // 1 = done, and the rest follows
    int value = 0;
    GoodsRecord goods;
    void fields(auto& w) {
        w.i32(mid);
        w.i16(isSuccess);
        if (isSuccess != 1) return;
        w.i32(value);
        goods.fields(w);
    }
};

}  // namespace fromGame
}  // namespace solvane
