// The files that only some screens and dialogs need: fetched when the first of them opens, given up when the last has
// gone. Layouts, sounds and the atlases of CHAR, GAME and UI are there from the start.
//
//     ScreenFiles files_;  // a member
//
//     void Shop::initialize() { files_.loadForScreen({.atlases = {"shop/shop"}}, {this, &Shop::build}); }
//     MailDlg::MailDlg() { files_.loadForDialog({.atlases = {"OTHER/mail"}}, *this, {this, &MailDlg::build}); }
//
// What the next screen asks for in its initialize() stays in memory across the change.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "platform/base/signal.h"

namespace solvane {

class Node;

// Paths are those below "textures/0.5x/", without an ending.
struct FileList {
    std::vector<std::string> atlases;    // "BT/btRoom"
    std::vector<std::string> skeletons;  // "COPYCHAR/worm": the figures with their atlas
    std::vector<std::string> pictures;   // "COPYGAME/stone"
    int map = 0;                         // ground and background; 0 = none
};

class ScreenFiles : public Owner {
  public:
    ~ScreenFiles() override { ScreenFiles::dispose(); }

    // Holds these files too, and calls `ready` when all are there: at once when nothing is missing. When one can't be
    // had, the player is told and `failed` is called instead. One load at a time: a new one takes the callbacks' place.
    void load(const FileList& files, Callback<> ready, Callback<> failed);
    // The same behind the loading picture. A failure leads to the screen `back`.
    void loadForScreen(const FileList& files, Callback<> ready, std::string back = "HALL");
    // The same behind "loading". A failure ends the dialog.
    void loadForDialog(const FileList& files, Node& dialog, Callback<> ready);

    // Holds what the screen before has just given up: a fight keeps the files of the room to which it returns.
    void takeOver();
    void release();  // all of them; a load that runs calls nobody
    void dispose() override;

    // How far the files that are being loaded are, for whoever has to tell others; 1 = all of them are there.
    static Signal<double>& progress();

  private:
    friend class FileStore;
    enum class Cover { none, screen, dialog };
    void begin(const FileList& files, Cover cover, Callback<> ready, Callback<> failed);
    bool isLoading() const;
    void arrived();
    void uncover();

    std::set<std::string> held_;
    std::set<std::string> wanted_;  // by the last load
    Callback<> ready_, failed_;
    Cover cover_ = Cover::none;
    int shown_ = 0;  // by LoadData, while that is the cover
    bool waiting_ = false, isAsked_ = false;
};

}  // namespace solvane
