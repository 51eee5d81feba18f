// Letters between players. Game server.
#pragma once
#include <string>
#include <vector>

#include "game/net/wire.h"

namespace solvane {

namespace toGame {

// The price is a constant that `fields` leaves out, so the message doesn't carry it. A changed
// value here alters what the client reckons with, not what it sends.
struct SendMail {
    static constexpr int postage = 200;  // game gold
    static constexpr int id = Command::CMD_CLIENT_SEND_MAIL;
    std::uint32_t mid = 0, to = 0;
    std::string title, content;
    std::vector<int> goods;  // only ids
    // The order of the calls is the wire format. A member added, moved or given another width
    // shifts all that follows it.
    void fields(auto& w) {
        w.i32(mid, to);
        w.str(title, content);
        w.rows32(goods);
    }
};
struct ReadMail {
    static constexpr int id = Command::CMD_CLIENT_READ_MAIL;
    std::uint32_t mid = 0;
    int mailId = 0;
    void fields(auto& w) { w.i32(mid, mailId); }
};
using MailList = UidMessage<Command::CMD_CLIENT_GET_MAIL_LIST>;

// One layout for two requests. The command number is the template argument, so each alias is a
// type of its own with its own `id`, and a change to `fields` alters both.
template <int Id>
struct SomeMails {
    static constexpr int id = Id;
    std::uint32_t mid = 0;
    std::vector<int> mailIds;
    void fields(auto& w) {
        w.i32(mid);
        w.rows32(mailIds);
    }
};
using TakeMailGoods = SomeMails<Command::CMD_CLIENT_GET_FILE_MAIL>;
using DeleteMail = SomeMails<Command::CMD_CLIENT_DEL_MAIL>;

}  // namespace toGame

namespace fromGame {

// The three answers share this layout, but not the meaning of a failure: the numbers listed at
// `SendMail` belong to that alias alone.
template <int Id>
struct MailResult {
    static constexpr int id = Id;
    // Has to be visited although nobody needs it; without it `result` would be taken from the
    // wrong place.
    int unused = 0;
    int result = 0;  // 0 = done
    void fields(auto& w) { w.i32(unused, result); }
};
using SendMail = MailResult<Command::CMD_SERVER_SEND_MAIL>;  // 1 too many items, 2 too little gold, 3 not friends
using TakeMailGoods = MailResult<Command::CMD_SERVER_GET_FILE_MAIL>;
using DeleteMail = MailResult<Command::CMD_SERVER_DEL_MAIL>;

// No used member names the letter, so the receiver has to know from its request which one this
// content belongs to.
struct ReadMail {
    static constexpr int id = Command::CMD_SERVER_READ_MAIL;
    struct File {
        int pid = 0, pcate = 0, pframe = 0;
        void fields(auto& w) { w.i32(pid, pcate, pframe); }
    };
    int unused = 0;
    std::string content;
    std::vector<File> files;
    void fields(auto& w) {
        w.i32(unused);
        w.str(content);
        w.rows32(files);
    }
};
struct MailList {
    static constexpr int id = Command::CMD_SERVER_GET_MAIL_LIST;
    struct Mail {
        int mail_id = 0;
        std::uint32_t from_mid = 0;  // 0 = the game's management
        std::string from_name, title;
        int send_timestamp = 0;  // Unix time, s
        // Just a mark for the list. The items themselves come in `files` of `ReadMail`.
        int file = 0;            // 1 = has items with it
        void fields(auto& w) {
            w.i32(mail_id, from_mid);
            w.str(from_name, title);
            w.i32(send_timestamp, file);
        }
    };
    int unused = 0;
    std::vector<Mail> mails;
    void fields(auto& w) {
        w.i32(unused);
        w.rows32(mails);
    }
};
// Tells by its arrival alone that there is mail, since all its members are unused. Sender and
// title are found in `MailList`.
struct NewMail {
    static constexpr int id = Command::CMD_SERVER_NEW_MAIL;
    int unused[2] = {0, 0};
    std::string unusedText;
    void fields(auto& w) {
        w.i32(unused[0], unused[1]);
        w.str(unusedText);
    }
};

}  // namespace fromGame
}  // namespace solvane
