// Rows of the arena's lists, and the pictures that players have of themselves elsewhere.
#pragma once
#include <map>

#include "game/ui/buttons.h"
#include "game/ui/rows.h"
#include "game/ui/vipbadges.h"
#include "game/ui/widgets.h"

namespace solvane {

struct SingleRankData {
    std::uint32_t uid = 0;
    std::uint32_t rank = 0;  // of a past fight: its time, s since 1970
    std::string name;
    int fightNum = 0;
    int vipLevel = 0;
    // ---- of a past fight
    bool isCanReward = false;  // it was won
    bool isReward = false;     // claimed
    friend bool operator==(const SingleRankData&, const SingleRankData&) = default;
};

// Addresses of players' pictures, as far as the gateway has told them in this run.
class RankListPlayerPictures : public Owner {
  public:
    static RankListPlayerPictures& instance() { return Client::of<RankListPlayerPictures>(); }
    void loadPic(std::vector<std::uint32_t> uids, Callback<> done);  // and that of the own player; done in any case
    std::string getPlayerFaceBookImageUrlByUID(std::uint32_t uid) const;  // "" when there is none

  private:
    std::map<std::uint32_t, std::string> addresses_;
};

// One such picture over a place of a view.
class FacebookHeadPicture {
  public:
    explicit FacebookHeadPicture(Group* view);  // which holds the place "posHead"
    ~FacebookHeadPicture();                     // a download ends
    void update(const std::string& address);    // "" shows none

  private:
    Ref<Group> view_;
    Ref<SolvanePictureLoader> picture_;
};

class SingleRankRender : public LayoutListItemRender {
  protected:
    void initialize() override;
    void commitData() override;
    void buildRow(std::string_view layout);
    const SingleRankData& row() const { return row_; }

  private:
    void colourTexts();
    SingleRankData row_;
    Ref<Picture> medal_;
    Ref<VipLevelText> vip_;
    std::unique_ptr<FacebookHeadPicture> head_;
    Colour normal_ = 0;
};

// A past fight, with the button that claims its reward.
class SingleRankRewardRender : public SingleRankRender {
  protected:
    void initialize() override;
    void commitData() override;

  private:
    void claim();
    Ref<Picture> flag_;
};

}  // namespace solvane
