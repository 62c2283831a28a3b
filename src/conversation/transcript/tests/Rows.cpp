#include "Rows.h"

RowText::RowText() {
    text.setBinding([this] {
        const auto message = row.value() ? row->message.value() : std::nullopt;
        return message ? *(*message)->content.text : QString();
    });
}

SharedMessage message(int sequence, const QString& text, const QString& author) {
    ChatMessage message;
    message.messageId = 'm' + QString::number(sequence);
    message.sequenceId = sequence;
    message.createdAt =
        QDateTime::fromSecsSinceEpoch(1'700'000'000 + sequence * 40, Qt::UTC).toString(Qt::ISODate);
    message.author.user.id = author;
    message.author.user.displayName = author;
    message.author.role = "user";
    message.content.contentType = "text";
    message.content.text = text;
    return message;
}

std::vector<SharedMessage> messages(int first, int count) {
    std::vector<SharedMessage> result;
    for (int sequence = first; sequence < first + count; ++sequence) {
        const int words = sequence * 7919 % 60 + 1;
        result.push_back(message(sequence, QStringLiteral("message ").repeated(words),
                                 sequence / 3 % 2 ? "hana" : "nora"));
    }
    return result;
}

#include "moc_Rows.cpp"
