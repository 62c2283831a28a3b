#include "NodeSite.h"

namespace {

const QStringList releasers{
    "5BE8A3F6C8A5C01D106C0AD820B1A390B168D356", "DD792F5973C6DE52C432CBDAC77ABFA00DDBF2B7",
    "CC68F5A3106FF448322E48ED27F5E38D5B0A215F", "8FCCA13FEF1D0C2E91008E09770F7A9A5AE15600",
    "890C08DB8579162FEE0DF9DB8BEAB4DFCF555EF4", "C82FA3AE1CBEDC6BE46B9360C43CEC45C17AB93C",
    "108F52B48DB57BB0CC439B2997B01419BD92F80A", "655F3B5C1FB3FA8D1A0CA6BDE4A7D232B936D2FD",
    "A363A499291CBBC940DD62E41F10027AF002F8B0"};

} // namespace

NodeSite& NodeSite::current() {
    static NodeSite site{
        .host = qEnvironmentVariable("VYN_RUNTIME_HOST", "nodejs.org"),
        .keys = qEnvironmentVariable(
            "VYN_RUNTIME_KEYS",
            "https://raw.githubusercontent.com/nodejs/release-keys/main/gpg-only-active-keys/pubring.kbx"),
        .signers = releasers + qEnvironmentVariable("VYN_RUNTIME_SIGNERS").split(' ', Qt::SkipEmptyParts)};
    return site;
}
