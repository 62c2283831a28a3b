#include "ChatMentionDraft.h"

#include "Json.h"

#include <QRegularExpression>
#include <QTextBoundaryFinder>
#include <algorithm>

namespace {

constexpr char32_t fullWidthAt = U'＠';

/// A character as people see it (a grapheme cluster), and its position.
struct Character {
    qsizetype start = 0;
    qsizetype length = 0;
    /// Its first code point; 0 when there is no character.
    char32_t scalar = 0;
    bool ideographic = false;

    explicit operator bool() const { return length > 0; }
    qsizetype end() const { return start + length; }
};

Character characterAt(const QString& text, qsizetype start, qsizetype end) {
    Character character{.start = start, .length = end - start};
    if (character.length <= 0)
        return {.start = start};
    const auto scalars = QStringView(text).mid(start, end - start).toUcs4();
    character.scalar = scalars.front();
    character.ideographic = std::ranges::any_of(scalars, [](char32_t scalar) {
        const auto script = QChar::script(scalar);
        return script == QChar::Script_Han || (scalar >= 0x3021 && scalar <= 0x3029) || scalar == 0x3007;
    });
    return character;
}

/// Finds the characters of a text. Use one object for all searches in the same text, because creating it
/// takes a pass over the whole text.
class Characters {
public:
    explicit Characters(const QString& text)
        : text(text)
        , finder(QTextBoundaryFinder::Grapheme, text) {}

    Character before(qsizetype position) {
        finder.setPosition(position);
        const auto start = finder.toPreviousBoundary();
        return characterAt(text, start < 0 ? position : start, position);
    }
    Character after(qsizetype position) {
        finder.setPosition(position);
        const auto end = finder.toNextBoundary();
        return characterAt(text, position, end < 0 ? position : end);
    }
    /// Returns whether no character is split at this position.
    bool isEdge(qsizetype position) {
        finder.setPosition(position);
        return position == 0 || position == text.size() ||
               (position > 0 && position < text.size() && finder.isAtBoundary());
    }
    bool fits(const TextRange& range) {
        return range.length >= 0 && isEdge(range.location) && isEdge(range.end());
    }
    QStringView part(const TextRange& range) const {
        return QStringView(text).mid(range.location, range.length);
    }

    const QString text;

private:
    QTextBoundaryFinder finder;
};

bool isMentionBoundary(const Character& character) {
    constexpr std::u32string_view marks = U"([{\"'";
    return QChar::isSpace(character.scalar) || marks.contains(character.scalar) ||
           (character.scalar >= U'\x1c' && character.scalar <= U'\x1f');
}

bool allowsAdjacentMention(const Character& character) {
    constexpr std::u32string_view marks = U"、。，！？；：（）【】《》「」『』〈〉“”‘’…";
    return character.ideographic || marks.contains(character.scalar);
}

bool isNameContinuation(const Character& character) {
    return character && (QChar::isLetterOrNumber(character.scalar) || character.scalar == U'_');
}

bool isUsernamePunctuation(const Character& character) {
    return character.scalar == U'-' || character.scalar == U'.';
}

bool isLineBreak(const Character& character) {
    return (character.scalar >= 0x0a && character.scalar <= 0x0d) || character.scalar == 0x85 ||
           character.scalar == 0x2028 || character.scalar == 0x2029;
}

/// Extends the range by the dots and hyphens around it, because a name may continue after them.
TextRange withPunctuation(Characters& characters, const TextRange& range) {
    auto start = range.location, end = range.end();
    for (auto next = characters.before(start); isUsernamePunctuation(next); next = characters.before(start))
        start = next.start;
    for (auto next = characters.after(end); isUsernamePunctuation(next); next = characters.after(end))
        end = next.end();
    return {start, end - start};
}

/// Returns whether the range is only a part of a longer name.
bool isGlued(Characters& characters, const TextRange& range) {
    const auto whole = withPunctuation(characters, range);
    return isNameContinuation(characters.before(whole.location)) ||
           isNameContinuation(characters.after(whole.end()));
}

/// Returns the length of the common beginning; with reverse iterators, that of the common end.
qsizetype commonLength(auto one, auto oneEnd, auto other, auto otherEnd) {
    return std::mismatch(one, oneEnd, other, otherEnd).first - one;
}

/// Returns the range of the old text that an edit has replaced. With repeated letters, several ranges are
/// possible, and the selection decides.
TextRange editedRange(Characters& old, Characters& now, const TextRange& selection) {
    const auto growth = now.text.size() - old.text.size();
    TextRange range = selection;
    if (selection.length == 0 && growth < 0)
        range = {std::max<qsizetype>(0, selection.location + growth), -growth};
    const TextRange replacement{range.location, range.length + growth};
    if (old.fits(range) && now.fits(replacement) &&
        old.part({0, range.location}) == now.part({0, range.location}) &&
        QStringView(old.text).mid(range.end()) == QStringView(now.text).mid(replacement.end()))
        return range;

    auto start = commonLength(old.text.begin(), old.text.end(), now.text.begin(), now.text.end());
    while (!old.isEdge(start) || !now.isEdge(start))
        --start;
    auto rest =
        std::min({commonLength(old.text.rbegin(), old.text.rend(), now.text.rbegin(), now.text.rend()),
                  old.text.size() - start, now.text.size() - start});
    while (!old.isEdge(old.text.size() - rest) || !now.isEdge(now.text.size() - rest))
        --rest;
    return {start, old.text.size() - rest - start};
}

const QRegularExpression& everyone() {
    static const QRegularExpression mention(R"((^|[\s(\[{"'])@(all)(?=$|[\s,!?;:)}\]]|\.(?!\w)))",
                                            QRegularExpression::CaseInsensitiveOption |
                                                QRegularExpression::UseUnicodePropertiesOption);
    return mention;
}

} // namespace

TextRange JsonCodec<TextRange>::read(const JsonValue& value, Keys keys) {
    const auto pair = fromJson<std::vector<qint64>>(value, keys);
    if (pair.size() != 2)
        throw JsonFailure({}, "expected a location and a length");
    return {pair[0], pair[1]};
}

QJsonValue JsonCodec<TextRange>::write(const TextRange& range, Keys) {
    return QJsonArray{range.location, range.length};
}

QString ChatMentionCandidate::insertionText() const {
    // Otherwise, mentioning a person named "All" would mention everyone.
    return isEveryone() ? QStringLiteral("@all") : ChatMentionDraft::quoted('@' + displayName);
}

ChatMentionDraft ChatMentionDraft::restoring(const QString& text, std::vector<Token> tokens) {
    ChatMentionDraft draft;
    draft.text = text;
    draft.selection = {text.size(), 0};
    std::ranges::stable_sort(tokens, {}, [](const Token& token) { return token.range.location; });
    Characters characters(text);
    qsizetype end = 0;
    for (const auto& token : tokens) {
        if (token.range.location < end || token.range.length <= 0 || !characters.fits(token.range) ||
            characters.part(token.range) != token.text)
            continue;
        draft.tokens.push_back(token);
        end = token.range.end();
    }
    return draft;
}

void ChatMentionDraft::updateText(const QString& changed) {
    if (changed == text)
        return;
    Characters old(text);
    Characters now(changed);
    const auto edit = editedRange(old, now, selection);
    const auto growth = changed.size() - text.size();
    std::vector<Token> kept, gone;
    const auto stands = [&](const Token& token) {
        return now.fits(token.range) && now.part(token.range) == token.text && !isGlued(now, token.range);
    };
    for (auto token : tokens) {
        const bool isBehind = token.range.location >= edit.end();
        if (isBehind)
            token.range.location += growth;
        const bool isKept = (isBehind || token.range.end() <= edit.location) && stands(token);
        (isKept ? kept : gone).push_back(token);
    }
    // If several people have the same name, remember the person who was mentioned last.
    std::erase_if(lost, [&](const Token& token) {
        return std::ranges::find(gone, token.text, &Token::text) != gone.end();
    });
    lost.insert(lost.end(), gone.begin(), gone.end());

    const TextRange written{edit.location, edit.length + growth};
    const auto touched = withPunctuation(now, written);
    for (auto at = changed.indexOf('@'); at >= 0 && at <= touched.end(); at = changed.indexOf('@', at + 1)) {
        // Prefer the longest name that matches. People with the same name take turns.
        auto back = lost.end();
        for (auto token = lost.begin(); token != lost.end(); ++token) {
            token->range.location = at;
            if (token->range.end() >= touched.location && stands(*token) &&
                (back == lost.end() || token->range.length > back->range.length))
                back = token;
        }
        const bool isFree = back != lost.end() && std::ranges::none_of(kept, [&](const Token& other) {
                                return other.range.location < back->range.end() && at < other.range.end();
                            });
        if (!isFree)
            continue;
        kept.push_back(*back);
        std::rotate(back, back + 1, lost.end());
    }
    std::ranges::sort(kept, {}, [](const Token& token) { return token.range.location; });
    text = changed;
    tokens = std::move(kept);
    selection = {written.end(), 0};
}

std::optional<ChatMentionDraft::Query> ChatMentionDraft::query() const {
    const auto caret = selection.location;
    Characters characters(text);
    if (selection.length > 0 || !characters.fits(selection))
        return std::nullopt;
    for (auto character = characters.before(caret); character;
         character = characters.before(character.start)) {
        if (character.scalar == U'@' || character.scalar == fullWidthAt) {
            const auto before = characters.before(character.start);
            if (before && !isMentionBoundary(before) && !allowsAdjacentMention(before))
                return std::nullopt;
            const TextRange range{character.start, caret - character.start};
            // There is no query in a mention that was chosen. If an edit has restored the mention, offer the
            // list again, because another person of the same name may be meant.
            const auto token = std::ranges::find(tokens, range, &Token::range);
            if (token != tokens.end() && std::ranges::find(lost, token->text, &Token::text) == lost.end())
                return std::nullopt;
            return Query{.range = range, .text = text.mid(character.end(), caret - character.end())};
        }
        if (!isNameContinuation(character) && !isUsernamePunctuation(character))
            return std::nullopt;
    }
    return std::nullopt;
}

bool ChatMentionDraft::insert(const std::vector<ChatMentionCandidate>& candidates) {
    const auto typed = query();
    std::vector<ChatMentionCandidate> people;
    for (const auto& candidate : candidates)
        if (std::ranges::find(people, candidate.id, &ChatMentionCandidate::id) == people.end())
            people.push_back(candidate);
    if (!typed || people.empty())
        return false;

    QStringList names;
    for (const auto& person : people)
        names += person.insertionText();
    Characters characters(text);
    const auto before = characters.before(typed->range.location);
    const QString leading = before && !isMentionBoundary(before) ? " " : "";

    QString trailing;
    qsizetype advance = 0;
    const auto next = characters.after(typed->range.end());
    if (next && QChar::isSpace(next.scalar)) {
        advance = isLineBreak(next) ? 0 : next.length;
    } else {
        auto after = next;
        while (isUsernamePunctuation(after))
            after = characters.after(after.end());
        constexpr std::u32string_view closing = U".,!?;:)}]\"'";
        const bool closes = next && closing.contains(next.scalar);
        trailing = closes && !isNameContinuation(after) ? "" : " ";
    }

    const auto inserted = leading + names.join(' ') + trailing;
    const auto location = typed->range.location;
    selection = typed->range;
    updateText(text.left(location) + inserted + text.mid(typed->range.end()));
    // Remove mentions of other people with the same name that were here, or that updateText() has just
    // restored.
    std::erase_if(tokens, [&](const Token& token) {
        return token.range.location < location + inserted.size() && token.range.end() > location;
    });
    auto start = location + leading.size();
    for (const auto& person : people) {
        const auto name = person.insertionText();
        std::erase_if(lost, [&](const Token& token) { return token.text == name; });
        if (!person.isEveryone())
            tokens.push_back({.range = {start, name.size()}, .text = name, .userId = person.id});
        start += name.size() + 1;
    }
    std::ranges::stable_sort(tokens, {}, [](const Token& token) { return token.range.location; });
    selection = {location + inserted.size() + advance, 0};
    return true;
}

QStringList ChatMentionDraft::mentions() const {
    QStringList users;
    for (const auto& token : tokens)
        if (!users.contains(token.userId))
            users += token.userId;
    return users;
}

bool ChatMentionDraft::containsAllMention(const QString& text) {
    return everyone().match(text).hasMatch();
}

QString ChatMentionDraft::quoted(const QString& text) {
    return QString(text).replace(everyone(), QStringLiteral("\\1＠\\2"));
}
