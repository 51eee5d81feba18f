// Unions: who is in which, and all that the gateway answers about them. unions.cpp has membership and news,
// unionjoin.cpp the ways in, unionoffice.cpp positions, unionhall.cpp board, worship and fund, unionrobots.cpp what
// robots do.
#pragma once
#include <set>

#include "game/data/uniontables.h"
#include "game/net/messages/chat.h"
#include "servers/feature.h"

namespace solvane::standin {

struct Union {
    struct Note {  // of the board; of the log, without author and title
        std::uint32_t time = 0;
        std::string text, title, author;
        void keep(Archive& a) { a("time", time)("text", text)("title", title)("author", author); }
    };

    int cid = 0;
    std::string name;
    std::uint32_t founded = 0;
    int level = 1, storeLevel = 0, warehouseLevel = 0;
    int fund = 0;
    int reqLevel = 0, reqPower = 0;
    std::map<std::uint32_t, int> members;                // mid → UnionPosition
    std::map<std::uint32_t, std::uint32_t> applicants;   // mid → when
    std::map<std::uint32_t, std::uint32_t> invitations;  // mid → who has invited
    std::vector<Note> board, log;                        // newest first

    int positionOf(const Account& account) const;  // 0 for a stranger
    std::uint32_t chairman() const;
    bool isFull() const { return std::ssize(members) >= 10 + 5 * level; }
    void addToFund(std::int64_t amount);
    void keep(Archive& archive);
};

class UnionRules : public Feature {
  public:
    explicit UnionRules(Stage& stage);
    void keep(Archive& archive) override;
    void started() override;
    void newDay() override;
    void tick() override;

    // A union ends only by being dismissed; until then pointers to it hold.
    Union* unionOf(const Account& account);  // or none
    Union* find(int cid);
    std::map<int, Union>& all() { return unions_; }

    bool storeSells(const Account& account, int typeID, int frameID);  // to a member, at its level

    // Without any check or price. Who joins is in no union yet.
    Union& found(Account& chairman, const std::string& name);
    void join(Union& group, Account& account, int position = UnionPosition::member);
    Value worship(Union& own, Account& account, const Value& mid);  // as the gateway answers it

    bool robotsAct = true;  // they answer, invite, apply and rent after some seconds; a test may stop them

  private:
    // ---- membership
    using Rule = Value (UnionRules::*)(Union&, Account&, const Value& param);
    template <Rule rule, bool forOfficers = false>
    Value inUnion(Account& account, const Value& param);  // refuses all others
    static Value code(int ret);
    static Value refusedWith(const std::string& words);
    static Value notAllowed();
    static Value listed(Value list);
    Value unionObject(const Union& group);
    Value playerRow(const Account& account);
    Value getConsortion(Account& account, const Value&);
    Value getMembers(Union& own, Account&, const Value&);
    void chat(Link& link, const toGame::ChatToUnion& said);
    template <class M>
    void pushToMembers(const Union& group, const M& message);

    // ---- what the members are told, and the log
    enum News { warehouseRaised = 1, joined = 2, unionRaised = 3, appointed = 4, madeVice = 5, storeRaised = 8 };
    void announce(Union& group, News news, const std::vector<std::string>& values);
    void record(Union& group, const std::string& text);
    std::string words(const std::string& key, const std::vector<std::string>& values = {}) const;  // unionwords.tsv

    // ---- the ways in
    Value create(Account& account, const Value& param);
    Value getList(Account&, const Value&);
    Value getApplyInfo(Account& account, const Value&);
    Value apply(Account& account, const Value& cid);
    Value cancelApply(Account& account, const Value& cid);
    Value getApplicants(Union& own, Account&, const Value&);
    Value dealApply(Union& own, Account&, const Value& param);
    Value invite(Union& own, Account& officer, const Value& mids);
    Value dealInvite(Account& account, const Value& param);
    Value editLimit(Union& own, Account&, const Value& param);
    void playersWithoutUnion(Link& link, const toGame::PlayersWithoutUnion&);
    std::vector<Account*> withoutUnion();  // players, then the robots of the arena
    int objection(const Union& group, const Account& applicant);

    // ---- positions
    Value manageMember(Union& own, Account& account, const Value& param);
    Value leave(Union& own, Account& account);
    Value appoint(Union& own, Account& chairman, Account& other, int action);
    Value getEvents(Union& own, Account&, const Value&);

    // ---- board, worship, fund
    Value getMessages(Union& own, Account&, const Value&);
    Value leaveMessage(Union& own, Account& author, const Value& param);
    Value getWorship(Union&, Account& account, const Value&);
    Value receiveGifts(Union&, Account& account, const Value&);
    Value donate(Union& own, Account& account, const Value& param);
    Value raise(Union& own, Account& officer, const Value& building);

    // ---- robots
    void foundRobotUnions();
    void letRobotsAnswer(Union& group);
    void letRobotsApply(Union& group);
    void letRobotsInvite(Account& player);

    struct Today {
        int messages = 0, worships = 0;
        bool courted = false;  // robots have invited the player, or applied to the player's union
        void keep(Archive& a) { a("messages", messages)("worships", worships)("courted", courted); }
    };
    std::map<int, Union> unions_;
    int lastCid_ = 100;
    PerAccount<Today> today_;
    PerAccount<std::vector<std::uint32_t>> worshippers_;  // whose gifts aren't collected yet
    std::map<std::string, std::string> words_;
};

}  // namespace solvane::standin
