#include "PublicAddress.h"

#include <QNetworkInterface>
#include <QtEndian>
#include <algorithm>
#include <array>

namespace {

/// Returns the IPv4 address if it is written as an IPv6 one. Gateways between IPv6 and IPv4 (NAT64) use the
/// second of these forms.
QHostAddress shortest(const QHostAddress& address) {
    bool isMapped = false;
    const auto mapped = address.toIPv4Address(&isMapped);
    if (isMapped)
        return QHostAddress(mapped);
    if (address.isInSubnet(QHostAddress("64:ff9b::"), 96))
        return QHostAddress(qFromBigEndian<quint32>(address.toIPv6Address().c + 12));
    return address;
}

/// Computers at home mostly have IPv6 addresses that are valid on the internet, too.
bool isInOwnNetwork(const QHostAddress& address) {
    return std::ranges::any_of(QNetworkInterface::allInterfaces(), [&](const QNetworkInterface& network) {
        return std::ranges::any_of(network.addressEntries(), [&](const QNetworkAddressEntry& own) {
            return address.isInSubnet(own.ip(), own.prefixLength());
        });
    });
}

} // namespace

bool isPublicAddress(const QHostAddress& address) {
    // Qt counts these addresses as global.
    static const std::array privateNetworks{
        QHostAddress::parseSubnet("10.0.0.0/8"),    QHostAddress::parseSubnet("100.64.0.0/10"),
        QHostAddress::parseSubnet("172.16.0.0/12"), QHostAddress::parseSubnet("192.168.0.0/16"),
        QHostAddress::parseSubnet("::/8"),          QHostAddress::parseSubnet("fc00::/7"),
        QHostAddress::parseSubnet("fec0::/10")};
    const auto plain = shortest(address);
    return plain.isGlobal() &&
           std::ranges::none_of(privateNetworks,
                                [&](const auto& network) { return plain.isInSubnet(network); }) &&
           !isInOwnNetwork(plain);
}
