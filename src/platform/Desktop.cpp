#include "Desktop.h"

#include <QDesktopServices>

namespace {

bool isHarmless(const QUrl& address) {
    const auto scheme = address.scheme();
    if (scheme == "https" || scheme == "http")
        return !address.host().isEmpty();
    return scheme == "mailto" || address.isLocalFile();
}

} // namespace

bool openAddress(const QUrl& address) {
    return address.isValid() && isHarmless(address) && QDesktopServices::openUrl(address);
}
