// What the platforms' web servers have: faces of players, a notice, and the two pages that the game shows in its web
// view: the activity page, with a gift of the day and a link for each command, and edition 1's pay page, which takes no
// money. Their words stand in res/text/pages.tsv.
#pragma once
#include <set>

#include "servers/feature.h"

namespace solvane::standin {

class PageRules : public Feature {
  public:
    explicit PageRules(Stage& stage);
    void keep(Archive& archive) override { archive("giftTaken", giftTaken_)("paid", paid_); }
    void newDay() override { giftTaken_.clear(); }
    std::string notice() const { return words_.at("notice"); }  // for Gateway::notice

  private:
    Value faces(Account& account, const Value& mids);  // where the players' pictures are
    WebReply face(const WebRequest& request);
    WebReply activities(const WebRequest& request);
    std::string giveGift(Account& account);  // returns the script that tells the game
    WebReply pay(const WebRequest& request);

    // A drawing of the package (res/art/tools/mock-webpages.js) with what it says and where its links lead.
    WebReply page(const std::string& name, bool isDone, const std::map<std::string, std::string>& values,
                  const std::string& script = "") const;

    std::string site_;
    std::map<std::string, std::string> words_;
    std::set<std::uint32_t> giftTaken_;  // today, by mid
    std::set<std::string> paid_;         // orders whose coins have been given
};

}  // namespace solvane::standin
