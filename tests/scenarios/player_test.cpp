/*
 * Drives a Player through the frame loop and checks what comes back: touches on a small stage,
 * logged errors, native alerts and bytes over a loopback socket. Each test makes its own Player,
 * sets a scene and then acts by taps, frames or waits. A tap that no person could make and a frame
 * with an unexpected error both end in std::runtime_error, so the tests catch that type. Errors
 * that belong to a scene are announced through complaints before the frames that log them.
 */
#include "harness/player.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>
#include <thread>

#include "platform/display/display.h"
#include "platform/native/alert.h"
#include "platform/net/tcp.h"

namespace solvane {
namespace {

Ref<Quad> button(const std::string& name, double x) {
    auto quad = make<Quad>(100, 100, 0x58BE3F);
    quad->name = name;
    quad->setPosition(x, 100);
    return quad;
}

TEST(Player, TouchesOnlyWhatAPersonCouldTouch) {
    Player player("player");
    Display::game().start();
    Stage& stage = Display::game().stage();
    Owner owner;
    std::string touched;
    for (const char* name : {"free", "half", "covered"}) {
        // The count grows with each add, so the quads stand 200 points apart and, being 100 wide,
        // leave gaps between them.
        Ref<Quad> quad = button(name, 200.0 * static_cast<double>(stage.count()));
        quad->onTouch().add(&owner, name, [&touched, name](TouchEvent& event) {
            if (event.touches[0].phase == TouchPhase::ended) touched += std::string(name) + " ";
        });
        stage.add(quad);
    }
    auto lid = button("lid", 360);
    lid->setWidth(300);  // over 60 points of one and all of the other
    stage.add(lid);
    player.tap("free");
    player.tap("half");
    EXPECT_EQ(touched, "free half ");
    for (auto [path, why] : {std::pair{"covered", "lid lies there"}, {"nobody", "there is no nobody"}}) {
        try {
            player.tap(path);
            // Reached when the tap returns without throwing, which counts as a failure just like a
            // wrong reason.
            ADD_FAILURE() << path;
        } catch (const std::runtime_error& fault) {
            EXPECT_NE(std::string(fault.what()).find(why), std::string::npos) << fault.what();
        }
    }
}

TEST(Player, FailsByErrorsThatNobodyHasAnnounced) {
    {
        Player player("complaints");
        auto throws = [](const char* what) { FrameLoop::instance().run([what] { throw std::runtime_error(what); }); };
        // Part of the text is enough: "known" covers "a known fault", so the next frames pass,
        // while "a fault" contains neither announced word and makes them throw.
        player.complaints.expect("known");
        player.complaints.expect("awaited");
        throws("a known fault");
        player.frames();
        throws("a fault");
        EXPECT_THROW(player.frames(), std::runtime_error);
        player.frames();  // told once
        // No frames follow, so this fault is still untold when the block ends and the Player goes.
        // It comes out in the last words, along with the announcement that no log line met.
        throws("the last fault");
    }
    EXPECT_EQ(Complaints::takeLastWords(),
              "logged: [ERROR][loop]: the last fault\nannounced, but not logged: awaited\n");
}

TEST(Alert, IsShownEvenWithoutAPackage) {
    Player player("alert", {.package = SOLVANE_PICTURES "/nothing"});
    player.complaints.expect("[native]");
    Owner owner;
    int sure = 0;
    showAlert("Damaged", "The game's files can't be read. Please install it again.", {"OK", {&owner, [&] { ++sure; }}});
    showAlert("Above", "", {"Yes", nullptr}, {"No", nullptr});
    // The second alert lies above the first, so it is answered first. The lone button of the other
    // one goes by the name sure, though its label is OK.
    player.tap("no");
    player.frames(2);
    player.picture("plain");
    EXPECT_EQ(player.see("yes"), nullptr);
    player.tap("sure");
    EXPECT_EQ(sure, 1);
    EXPECT_FALSE(alertIsUp());
}

// A server in a thread of its own lives in real time, the client in the game's.
TEST(Player, HearsARealSocketBetweenItsFrames) {
    Player player("player_net");
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // The port in at is still zero, so the system picks a free one, and getsockname writes it back
    // for the connect below.
    bind(listener, reinterpret_cast<sockaddr*>(&at), sizeof at);
    socklen_t size = sizeof at;
    getsockname(listener, reinterpret_cast<sockaddr*>(&at), &size);
    listen(listener, 1);
    std::thread echo([listener] {
        int peer = accept(listener, nullptr, nullptr);
        char byte;
        while (recv(peer, &byte, 1, 0) == 1) send(peer, &byte, 1, 0);
        close(peer);
    });

    Owner owner;
    auto tcp = make<TcpSocket>();
    int rounds = 0;
    tcp->connected.add(&owner, [&] { tcp->write("x"); });
    tcp->data.add(&owner, [&] {
        // One byte is under way at a time, so a data event stands for one answer. The first write
        // comes from connected, the next 99 from here, and the hundredth answer sends nothing.
        if (++rounds < 100) tcp->write(tcp->take(1));
    });
    tcp->connect("127.0.0.1", ntohs(at.sin_port));
    const double start = player.time->now;
    player.waitFor("a hundred answers", [&] {
        if (rounds < 100) FrameLoop::instance().waitForPost(1);  // frames take no real time, the socket does
        return rounds == 100;
    });
    EXPECT_LT(player.time->now - start, 20);
    player.seconds(300);  // nothing is under way: these pass at once
    // Closing ends the echo loop, because recv then returns 0. It has to come before join, which
    // would otherwise wait for ever.
    tcp->close();
    echo.join();
    close(listener);
}

}  // namespace
}  // namespace solvane
