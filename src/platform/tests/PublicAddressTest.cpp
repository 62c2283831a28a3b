#include "PublicAddress.h"

#include <QNetworkInterface>
#include <gtest/gtest.h>

TEST(PublicAddressTest, ExcludesThisComputerAndItsNetwork) {
    const std::pair<const char*, bool> addresses[] = {
        {"93.184.216.34", true},
        {"2606:2800:220::1", true},
        {"::ffff:93.184.216.34", true},
        {"64:ff9b::93.184.216.34", true},
        {"0.0.0.0", false},
        {"0.0.0.1", false},
        {"10.1.2.3", false},
        {"100.64.0.1", false},
        {"127.0.0.2", false},
        {"169.254.1.1", false},
        {"172.20.0.1", false},
        {"192.168.1.1", false},
        {"224.0.0.251", false},
        {"255.255.255.255", false},
        {"::", false},
        {"::1", false},
        {"::ffff:10.0.0.1", false},
        {"::ffff:127.0.0.1", false},
        {"::127.0.0.1", false},
        {"64:ff9b::192.168.1.1", false},
        {"fc00::1", false},
        {"fd00::1", false},
        {"fe80::1", false},
        {"fe80::1%lo", false},
        {"fec0::1", false},
        {"ff02::1", false},
    };
    for (const auto& [address, isPublic] : addresses)
        EXPECT_EQ(isPublicAddress(QHostAddress(address)), isPublic) << address;
    for (const auto& own : QNetworkInterface::allAddresses())
        EXPECT_FALSE(isPublicAddress(own)) << own.toString().toStdString();
}
