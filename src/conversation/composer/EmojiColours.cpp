#include "EmojiColours.h"

#include "ColouredEmoji.h"
#include "Look.h"

void EmojiColours::highlightBlock(const QString& text) {
    QTextCharFormat format;
    format.setFontFamilies({emojiFamily});
    // Emoji that need other characters to be shown in colour are left as the font draws them.
    for (const auto& emoji : ColouredEmoji::in(text))
        if (emoji.shown(text).size() == emoji.length)
            setFormat(int(emoji.start), int(emoji.length), format);
}
