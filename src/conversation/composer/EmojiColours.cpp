#include "EmojiColours.h"

#include "ColouredEmoji.h"
#include "Look.h"

void EmojiColours::highlightBlock(const QString& text) {
    QTextCharFormat format;
    format.setFontFamilies({emojiFamily});
    for (const auto& emoji : ColouredEmoji::in(text))
        setFormat(int(emoji.start), int(emoji.length), format);
}
