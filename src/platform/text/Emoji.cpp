#include "Emoji.h"

#include "Characters.h"

#include <QList>
#include <algorithm>

namespace {

/// Emoji such as families consist of up to four pictures.
constexpr int maxPictures = 4;
/// Twice as long as any emoji. Without a limit, thousands of invisible additions could follow a picture.
constexpr int maxLength = 32;

struct Range {
    char32_t first;
    char32_t last;
};

/// These blocks also contain symbols that aren't emoji, but no letters.
constexpr Range pictures[] = {{0xA9, 0xA9},     {0xAE, 0xAE},       {0x203C, 0x203C},  {0x2049, 0x2049},
                              {0x2122, 0x2122}, {0x2139, 0x2139},   {0x2190, 0x27BF},  {0x2900, 0x297F},
                              {0x2B00, 0x2BFF}, {0x3030, 0x3030},   {0x303D, 0x303D},  {0x3297, 0x3297},
                              {0x3299, 0x3299}, {0x1F000, 0x1F3FA}, {0x1F400, 0x1FAFF}};

/// The joiner, the selector for coloured emoji, skin tones, and the tags in flags.
constexpr Range additions[] = {{0x200D, 0x200D}, {0xFE0F, 0xFE0F}, {0x1F3FB, 0x1F3FF}, {0xE0020, 0xE007F}};

template <size_t count>
bool isAmong(const Range (&ranges)[count], char32_t letter) {
    return std::ranges::any_of(
        ranges, [letter](const Range& range) { return range.first <= letter && letter <= range.last; });
}

/// The emoji for an exhaling and a dizzy face, which some programs write without the joiner.
bool isUnjoined(const QString& text) {
    return text == u"😮💨" || text == u"😵💫";
}

bool isKey(const QString& text) {
    constexpr char16_t frame = 0x20E3;
    return text.size() <= 3 && text.endsWith(QChar(frame)) && QStringView(u"0123456789#*").contains(text[0]);
}

} // namespace

bool isEmoji(const QString& text) {
    if (isKey(text))
        return true;
    if (text.size() > maxLength)
        return false;
    int count = 0;
    for (const char32_t letter : text.toUcs4()) {
        if (isAmong(pictures, letter))
            ++count;
        else if (!isAmong(additions, letter))
            return false;
    }
    return count > 0 && count <= maxPictures && (characterCount(text) == 1 || isUnjoined(text));
}
