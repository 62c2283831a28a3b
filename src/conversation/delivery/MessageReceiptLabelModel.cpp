#include "MessageReceiptLabelModel.h"

#include "DateText.h"
#include "Membership.h"
#include "MessageReceipts.h"

MessageReceiptLabelModel::MessageReceiptLabelModel() {
    hasReaders.setBinding([this] { return delivery() && conversation->chat.value().type == u"group"; });
    text.setBinding([this] { return words(true); });
    shortText.setBinding([this] { return words(false); });
    time.setBinding([this] {
        const auto read = readTime();
        return read ? dateText(*read, "jmm") : QString();
    });
    details.setBinding([this] {
        const auto read = readTime();
        return read ? dateText(*read, wholeDate) : QString();
    });
}

/// Returns nothing if nobody has read the message.
std::optional<Delivery> MessageReceiptLabelModel::delivery() const {
    const auto known = conversation.value() ? conversation->receipts.current() : std::nullopt;
    return known && known->messageId == messageId && !known->readBy.empty() ? known : std::nullopt;
}

std::optional<QDateTime> MessageReceiptLabelModel::readTime() const {
    const auto known = hasReaders ? std::nullopt : delivery();
    return known ? known->readTime() : std::nullopt;
}

QString MessageReceiptLabelModel::words(bool full) const {
    const auto known = delivery();
    if (!known)
        return tr("Delivered");
    if (conversation->chat.value().type != u"group")
        return tr("Read");
    const auto& readers = known->readBy;
    const auto first = conversation->membership.nameOf(readers[0].userId);
    if (readers.size() == 1)
        return tr("Read by %1").arg(first);
    if (readers.size() == 2 && full)
        return tr("Read by %1 and %2").arg(first, conversation->membership.nameOf(readers[1].userId));
    return tr("Read by %1 + %2 more").arg(first, QString::number(readers.size() - 1));
}

#include "moc_MessageReceiptLabelModel.cpp"
