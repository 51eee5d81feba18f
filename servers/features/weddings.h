// Proposals, weddings, divorces and the exchange of rings. Robots say yes to everything, after a moment.
#pragma once
#include "game/net/messages/wedding.h"
#include "servers/feature.h"

namespace solvane::standin {

class WeddingRules : public Feature {
  public:
    explicit WeddingRules(Stage& stage);
    void keep(Archive& archive) override { archive("bonds", bonds_)("proposals", proposals_)("divorces", divorces_); }
    void loggedIn(Link& link) override;
    void tick() override;

    int marryState(const Account& account) const;  // 1 wedded, 2 engaged, 3 single
    std::uint32_t partnerOf(const Account& account) const { return bondOf(account).partner; }  // 0 = none
    bool areCouple(const Account& one, const Account& another) const;
    void engage(const Account& one, const Account& another);           // two singles; tells who is there
    int sendProposal(Account& from, const toGame::Propose& asked);     // gives the reply's code
    void askForDivorce(const Account& from, const std::string& word);  // who has a partner

  private:
    struct Bond {
        std::uint32_t partner = 0;
        int weddingType = 0;  // 0 = only engaged
        void keep(Archive& a) { a("partner", partner)("weddingType", weddingType); }
    };
    // A proposal or a request for a divorce that hasn't been answered.
    struct Request {
        std::uint32_t from = 0, to = 0, time = 0;
        std::string word;
        void keep(Archive& a) { a("from", from)("to", to)("time", time)("word", word); }
    };

    void propose(Link& link, const toGame::Propose& asked);
    void answerProposal(Link& link, const toGame::AnswerProposal& said);
    void marry(Link& link, const toGame::Marry& asked);
    void info(Link& link, const toGame::WeddingInfo&);
    void divorce(Link& link, const toGame::Divorce& asked);
    void answerDivorce(Link& link, const toGame::AnswerDivorce& said);
    void exchangeRing(Link& link, const toGame::ExchangeRing& asked);

    int decideProposal(const Account& to, std::uint32_t from, bool yes);  // likewise
    void decideDivorce(const Account& asked, bool yes);
    void separate(const Account& one);
    bool takeProp(Account& account, int onlyID, int frameID);
    Request request(const Account& from, std::uint32_t to, const std::string& word) const;
    Bond bondOf(const Account& account) const;
    void tellState(const Account& account);
    void tellWedding(const Account& account);

    PerAccount<Bond> bonds_;                     // singles have none
    std::vector<Request> proposals_, divorces_;  // oldest first
};

}  // namespace solvane::standin
