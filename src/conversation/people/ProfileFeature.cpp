#include "MessageFeature.h"
#include "SenderProfile.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> profileEntries(const ShownMessage& shown) {
    if (!senderProfile(*shown.message))
        return {};
    return {{.title = translated("View profile"), .icon = "vyn-symbol-person-circle", .page = "ProfilePage"}};
}

} // namespace

extern const MessageFeature profileFeature{.entries = profileEntries};
