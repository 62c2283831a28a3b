#include "ComposerInput.h"

#include "ChatDraft.h"
#include "Clipboard.h"
#include "EmojiColours.h"
#include "FaceCodes.h"
#include "LongText.h"

#include <QGuiApplication>
#include <QScopedValueRollback>
#include <QTextCursor>
#include <QTextDocument>
#include <algorithm>

namespace {

bool isPaste(int key, int modifiers) {
    return QKeySequence::keyBindings(QKeySequence::Paste).contains(QKeySequence(key | modifiers));
}

} // namespace

ComposerInput::ComposerInput() {
    draft.setBinding(
        [this] { return conversation.value() ? conversation->draft.editor() : ChatMentionDraft(); });
    spoken.setBinding([this] {
        const auto shown = FaceCodes::shown(draft.value().text);
        const auto plain = FaceCodes::plain(shown);
        return plain == shown ? QString() : plain;
    });
    draft.onChange(this, &ComposerInput::showDraft);
    document.onChange(this, &ComposerInput::follow);
    // Delayed, because the field is still processing the input method's text.
    composing.onChange(
        this, [this] { QMetaObject::invokeMethod(this, [this] { showDraft(); }, Qt::QueuedConnection); });
    selectionStart.onChange(this, &ComposerInput::takeSelection);
    selectionEnd.onChange(this, &ComposerInput::takeSelection);
}

void ComposerInput::follow() {
    disconnect(edits);
    if (!document.value())
        return;
    // Deleted together with the document
    new EmojiColours(document->textDocument());
    edits =
        connect(document->textDocument(), &QTextDocument::contentsChanged, this, &ComposerInput::takeText);
    showDraft();
}

QString ComposerInput::shownText() const {
    // Unlike `toPlainText()`, this keeps non-breaking spaces.
    auto text = document->textDocument()->toRawText();
    return text.replace(QChar::ParagraphSeparator, u'\n').replace(QChar::LineSeparator, u'\n');
}

QString ComposerInput::text() const {
    return FaceCodes::written(shownText());
}

TextRange ComposerInput::selection() const {
    const auto shown = shownText();
    const auto start = FaceCodes::writtenPlace(shown, std::min(selectionStart.value(), selectionEnd.value()));
    const auto end = FaceCodes::writtenPlace(shown, std::max(selectionStart.value(), selectionEnd.value()));
    return {start, end - start};
}

/// Replaces complete codes by custom emoji. Also does the reverse if an emoji has become part of a link or of
/// code, where the message won't show it. After an undo, the text stays unchanged until the person continues
/// to write.
void ComposerInput::showFaces() {
    auto& text = *document->textDocument();
    if (composing || text.isRedoAvailable())
        return;
    const auto changes = FaceCodes::corrections(shownText());
    for (auto change = changes.rbegin(); change != changes.rend(); ++change)
        replace(change->start, change->start + change->length, change->text);
}

void ComposerInput::replace(qsizetype start, qsizetype end, const QString& text) {
    QTextCursor cursor(document->textDocument());
    // Undo moves the caret to this position.
    cursor.setPosition(int(end));
    // Insert the new text before removing the old one. Otherwise, undo would treat the text that is typed
    // next as part of this step, and a caret next to the replaced text would move.
    cursor.beginEditBlock();
    cursor.insertText(text);
    cursor.setPosition(int(start));
    cursor.setPosition(int(end), QTextCursor::KeepAnchor);
    cursor.removeSelectedText();
    cursor.endEditBlock();
}

void ComposerInput::showDraft() {
    if (updating || composing || !document.value() || !conversation.value())
        return;
    const QScopedValueRollback guard(updating, true);
    const auto shown = draft.value();
    const bool isOther = text() != shown.text;
    // A new text also clears the undo history.
    const bool isNew = std::exchange(shownConversation, conversation.value()) != conversation.value() ||
                       shown.text.isEmpty();
    if (isOther && isNew)
        document->textDocument()->setPlainText(FaceCodes::shown(shown.text));
    else if (isOther)
        write(FaceCodes::shown(shown.text));
    else
        showFaces();
    const auto field = shownText();
    if (isOther || selection() != shown.selection)
        Q_EMIT selected(int(FaceCodes::shownPlace(field, shown.selection.location)),
                        int(FaceCodes::shownPlace(field, shown.selection.end())));
}

void ComposerInput::write(const QString& text) {
    const auto old = shownText();
    const auto [oldEnd, newEnd] = std::ranges::mismatch(old, text);
    auto start = oldEnd - old.begin();
    qsizetype rest = 0;
    while (rest < std::min(old.size(), text.size()) - start && old.end()[-1 - rest] == text.end()[-1 - rest])
        ++rest;
    // Always replace at least one character, because `replace` has to end with a removal.
    start -= start > 0 && start == old.size() - rest;
    // Don't split a surrogate pair.
    start -= start > 0 && old[start - 1].isHighSurrogate();
    rest -= rest > 0 && old[old.size() - rest].isLowSurrogate();
    replace(start, old.size() - rest, text.mid(start, text.size() - rest - start));
}

void ComposerInput::takeText() {
    paintInSight(*document.value());
    if (updating || !conversation.value())
        return;
    const auto typed = text();
    auto next = conversation->draft.editor();
    if (typed == next.text)
        return;
    const QScopedValueRollback guard(updating, true);
    shownConversation = conversation.value();
    showFaces();
    next.updateText(typed);
    conversation->draft.setEditor(std::move(next));
    // The field doesn't report a caret that stays in its place, for example when the letter after it is
    // deleted.
    QMetaObject::invokeMethod(this, [this] { takeSelection(); }, Qt::QueuedConnection);
}

void ComposerInput::takeSelection() {
    if (updating || !conversation.value() || !document.value() ||
        selection() == conversation->draft.editor().selection || text() != conversation->draft.editor().text)
        return;
    const QScopedValueRollback guard(updating, true);
    auto next = conversation->draft.editor();
    next.selection = selection();
    conversation->draft.setEditor(std::move(next));
}

bool ComposerInput::press(int key, int modifiers) {
    if (composing)
        return false;
    if (isPaste(key, modifiers))
        return paste();
    const bool isReturn = key == Qt::Key_Return || key == Qt::Key_Enter;
    const bool breaks = isReturn && modifiers & Qt::ShiftModifier;
    if (!breaks && candidates.value() && candidates->press(key))
        return true;
    if (!isReturn)
        return false;
    if (!breaks && (sendsOnReturn || modifiers & Qt::ControlModifier)) {
        Q_EMIT submitted();
        return true;
    }
    // The field itself only handles Return alone and with Shift.
    if (!(modifiers & (Qt::AltModifier | Qt::ControlModifier | Qt::MetaModifier)))
        return false;
    insert(QStringLiteral("\n"));
    return true;
}

void ComposerInput::insert(const QString& text) {
    if (composing)
        return;
    QTextCursor cursor(document->textDocument());
    cursor.setPosition(selectionStart);
    cursor.setPosition(selectionEnd, QTextCursor::KeepAnchor);
    cursor.beginEditBlock();
    cursor.insertText(text);
    cursor.endEditBlock();
}

bool ComposerInput::canPaste() const {
    return !Clipboard::files().isEmpty() || Clipboard::holdsPicture();
}

bool ComposerInput::paste() {
    if (const auto files = Clipboard::files(); !files.isEmpty())
        conversation->draft.imports.add(files);
    else if (Clipboard::holdsPicture())
        conversation->draft.imports.paste();
    else
        return false;
    return true;
}

#include "moc_ComposerInput.cpp"
