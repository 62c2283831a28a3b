#include "ServerAddresses.h"

#include "VideoBitrate.h"
#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(ServerAddresses, AreConvertedToTheFormatOfGStreamer) {
    const ServerAddresses addresses({
        {.urls = {"stun:one.example", "stun:two.example:99"}},
        {.urls = {"turn:relay.example:3479?transport=udp", "TURN:relay.example?transport=TCP",
                  "turn:[2001:db8::1]"},
         .username = "12:elis@example",
         .credential = "p/w="},
        {.urls = {"turns:relay.example", "turn:relay.example/other", "http://relay.example", "turn:a@b", ""}},
    });
    EXPECT_EQ(addresses.finder, "stun://one.example:3478");
    const std::vector<QByteArray> relays{
        "turn://12%3Aelis%40example:p%2Fw%3D@relay.example:3479?transport=udp",
        "turn://12%3Aelis%40example:p%2Fw%3D@relay.example:3478?transport=tcp",
        "turn://12%3Aelis%40example:p%2Fw%3D@[2001:db8::1]:3478"};
    EXPECT_EQ(addresses.relays, relays);
}

TEST(VideoBitrate, AdaptsToTheNetwork) {
    VideoBitrate rate;
    VideoBitrate::Report report{.roundTrip = 50ms};
    const auto pass = [&](int missed, std::chrono::duration<double> roundTrip) {
        report.sent += 100;
        report.missed += missed;
        report.roundTrip = roundTrip;
        return rate.next(report);
    };
    for (int i = 0; i < 10; ++i)
        pass(1, 50ms);
    EXPECT_EQ(rate.next(report), VideoBitrate::maximum);
    // Some networks lose packets, but are fast enough.
    EXPECT_EQ(pass(5, 50ms), VideoBitrate::maximum);
    const int less = pass(20, 50ms);
    EXPECT_LT(less, VideoBitrate::maximum);
    EXPECT_LT(pass(0, 300ms), less);
    for (int i = 0; i < 20; ++i)
        pass(50, 300ms);
    EXPECT_EQ(rate.next(report), VideoBitrate::minimum);
    // The rate recovers, even if the route has become longer.
    for (int i = 0; i < 200; ++i)
        pass(0, 250ms);
    EXPECT_EQ(rate.next(report), VideoBitrate::maximum);
}
