#include "EveryoneMention.h"

#include <QRegularExpression>

QString quotedEveryoneMentions(QString text) {
    static const QRegularExpression mention(R"((^|[\s(\[{"'])@(all)(?=$|[\s,!?;:)}\]]|\.(?!\w)))",
                                            QRegularExpression::CaseInsensitiveOption |
                                                QRegularExpression::UseUnicodePropertiesOption);
    return text.replace(mention, QStringLiteral("\\1＠\\2"));
}
