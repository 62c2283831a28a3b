#include "EmojiColours.h"

#include "ColouredEmoji.h"
#include "Look.h"

void EmojiColours::highlightBlock(const QString& text) {
    QTextCharFormat format;
    format.setFontFamilies({emojiFamily});
    // Those that would have to be written in another way stay as the typeface has them.
    for (const auto& emoji : ColouredEmoji::in(text))
        if (emoji.shown(text).size() == emoji.length)
            setFormat(int(emoji.start), int(emoji.length), format);
}
