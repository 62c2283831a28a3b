#include "ChatMentionDraft.h"

#include <QRegularExpression>

namespace {

const QRegularExpression& everyoneMention() {
    static const QRegularExpression mention(R"((^|[\s(\[{"'])@(all)(?=$|[\s,!?;:)}\]]|\.(?!\w)))",
                                            QRegularExpression::CaseInsensitiveOption |
                                                QRegularExpression::UseUnicodePropertiesOption);
    return mention;
}

} // namespace

bool ChatMentionDraft::containsAllMention(const QString& text) {
    return everyoneMention().match(text).hasMatch();
}

QString ChatMentionDraft::quoted(const QString& text) {
    return QString(text).replace(everyoneMention(), QStringLiteral("\\1＠\\2"));
}
