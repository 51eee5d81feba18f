// Names under which EventCenter::PHPEvent() tells every answer of the web gateway, with its text (std::string).
//
//     EventCenter::PHPEvent().add(PHPEvent::getMissionStatus, this, &MissionDlg::refresh);
//
// Who asked gets the answer through its own callback (Remoting); these are for those who want to hear of it too.
#pragma once
#include <string_view>

namespace solvane {

struct PHPEvent {
    using Name = std::string_view;
    // ---- of the player
    static constexpr Name GAME_MEMBER_LOAD = "GameMemberLoad", GAME_MEMBER_CREATE = "GameMemberCreate";
    static constexpr Name getAccount = "getAccount", mobileUpdate = "mobileUpdate", getNotice = "getNotice";
    static constexpr Name GET_SIGN_INFO = "getSignInfo", GET_SIGN_REWARDS = "getSignRewards";
    static constexpr Name GET_RESIGN_INFO = "getReSignInfo";
    static constexpr Name getFirends = "getFirends", addFriend = "addFriend", deleteFriend = "deleteFriend";
    static constexpr Name getMemStatus = "getMemStatus", FACEBOOK_IMG_URL = "facebookImgUrl";
    static constexpr Name openFreshPack = "openFreshPack", getNewWeapon = "getNewWeapon";
    static constexpr Name getIndulgeInfo = "getIndulgeInfo", indulgeCheck = "indulgeCheck";
    static constexpr Name FEED_BACK_TO_PHP = "feedbacktophp", apkPromo = "apkPromo";
    // ---- of copies and the next fight
    static constexpr Name getCopyGrade = "getCopyGrade", getMobileCopyPrize = "getMobileCopyPrize";
    static constexpr Name buyBTProp = "buyBTProp", backBTProp = "backBTProp", useBTProp = "useBTProp";
    static constexpr Name PLAYER_WEAPON_STATE = "playerWeaponState", CHANGE_WEAPON_IN_BOX = "changeWeaponInBox";
    static constexpr Name CHANGE_WEAPON_IN_BATTLE = "changeWeaponInBattle";
    // ---- of servers and missions
    static constexpr Name GAME_TABLE_GETSERVER = "GAME_TABLE_GETSERVER";
    static constexpr Name GET_MISSION_STATE = "getMissionState", GAIN_REWARD = "gain_reward";
    // ---- of unions
    static constexpr Name ISHAVE_UNION = "isHaveUnion", CREATE_UNION = "createUnion", GET_UNION_LIST = "getUnionList";
    static constexpr Name APPLY_TO_UNION = "applyToUnion", GET_APPLYUNION_INFO = "getApplyUnionInfo";
    static constexpr Name CANCEL_APPLY_UNION = "cancelApplyUnion";
    static constexpr Name INVITE_PLAYER_TO_UNION = "invitePlayerToUnion", DEALINVITE = "dealInvite";
    static constexpr Name GET_UUNION_MEMBER = "getUnionMember", GET_NOUNION_PLAYERS = "getNoUnionPlayers";
    static constexpr Name DEAL_UNION_APPLY = "dealUnionApply", MANAGE_UNIONMEMBER = "manageUnionMember";
    static constexpr Name EDIT_UNION_LIMIT = "editUnionLimit", ENDOW_UNION = "endowUnion";
    static constexpr Name GET_WORSHIP_INFO_DONE = "getWorshipInfoDone", WORSHIP_DONE = "worshipDone";
    static constexpr Name GET_WORSHIP_DONE = "getWorshipDone", UPUNION_LEVEL = "upUnionLevel";
    static constexpr Name UNION_THINGS_NOTE = "unionThingsNote", GET_UNION_MESSAGE_LIST = "getUnionMessageList";
    static constexpr Name LEAVE_UNION_MESSAGE_DONE = "leaveUnionMessageDone";
    // ---- no answer: the mission list tells that it has new data
    static constexpr Name getMissionStatus = "getMissionStatus";
};

}  // namespace solvane
