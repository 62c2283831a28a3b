#include "ArtifactLink.h"
#include "Clipboard.h"
#include "MessageFeature.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> wordsEntries(const ShownMessage& shown) {
    const auto words = shown.selected.isEmpty() ? bubbleText(*shown.message) : shown.selected;
    if (words.isEmpty())
        return {};
    return {{.title = translated("Copy"), .icon = "vyn-symbol-copy", .work = [words] {
                 Clipboard().copy(words);
             }}};
}

} // namespace

extern const MessageFeature wordsFeature{.entries = wordsEntries};
