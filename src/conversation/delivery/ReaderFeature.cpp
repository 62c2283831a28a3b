#include "MessageFeature.h"
#include "MessageReaders.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> readerEntries(const ShownMessage& shown) {
    if (!offersReaderList(*shown.message, shown.conversation.chat, shown.conversation.accountID()))
        return {};
    return {{.title = translated("Message info"), .icon = "vyn-symbol-info-circle", .page = "ReadersPage"}};
}

} // namespace

extern const MessageFeature readerFeature{.entries = readerEntries};
