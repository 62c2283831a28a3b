#include "EmailReviewModel.h"

#include "EmailDraft.h"
#include "RowModel.h"

EmailReviewModel::EmailReviewModel() {
    derive(mail, [](const ChatDecision& card) {
        const auto draft = EmailDraft::from(card);
        return draft ? variantOf(*draft).toMap() : QVariantMap();
    });
    derive(body, [this](const ChatDecision&) {
        return StyledText{{{.runs = {{.text = mail.value()["body"].toString()}}}}};
    });
    derive(header, [this](const ChatDecision&) {
        const std::pair<QString, const char*> lines[] = {
            {tr("From"), "sender"},         {tr("To"), "to"},        {tr("Cc"), "cc"}, {tr("Bcc"), "bcc"},
            {tr("In reply to"), "replyTo"}, {tr("Thread"), "thread"}};
        QVariantList header;
        for (const auto& [title, field] : lines)
            if (const auto value = mail.value()[field]; value.isValid())
                header.append(QVariantMap{{"title", title}, {"value", value}});
        return header;
    });
}

#include "moc_EmailReviewModel.cpp"
