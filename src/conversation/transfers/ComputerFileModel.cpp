#include "ComputerFileModel.h"

#include "ChatFileRequests.h"
#include "ChatHistory.h"
#include "Membership.h"

namespace {

QString titleOf(const std::optional<ChatFileRequests::State>& state) {
    using Kind = ChatFileRequests::State::Kind;
    if (!state)
        return ComputerFileModel::tr("Ask to Share");
    switch (state->kind) {
    case Kind::queued:
        return ComputerFileModel::tr("Queued");
    case Kind::recheck:
        return ComputerFileModel::tr("Check Status");
    case Kind::resolving:
    case Kind::checking:
        return ComputerFileModel::tr("Asking…");
    case Kind::requested:
        return ComputerFileModel::tr("Requested");
    case Kind::failed:
        break;
    }
    return ComputerFileModel::tr("Try Again");
}

} // namespace

ComputerFileModel::ComputerFileModel() {
    title.setBinding([this]() -> QString {
        const auto source =
            conversation.value() ? conversation->history.loadedMessage(messageId) : std::nullopt;
        if (!source || !(*source)->isVyn() || !(*source)->visible() || (*source)->recalled() ||
            conversation->membership.postingRestriction())
            return {};
        return titleOf(conversation->get<ChatFileRequests>().state(request()));
    });
    canAsk.setBinding([this] {
        const auto state =
            conversation.value() ? conversation->get<ChatFileRequests>().state(request()) : std::nullopt;
        return !title.value().isEmpty() && (!state || state->isOpen());
    });
    uncheckedMessage.setBinding([this] {
        const auto message = title.value().isEmpty()
                                 ? std::nullopt
                                 : conversation->get<ChatFileRequests>().pendingReceipt(request());
        return message.value_or(QString());
    });
    uncheckedMessage.onChange(this, [this] {
        if (!uncheckedMessage.value().isEmpty())
            conversation->get<ChatFileRequests>().check(request());
    });
}

void ComputerFileModel::requestFile() {
    if (const auto source = conversation->history.loadedMessage(messageId))
        conversation->get<ChatFileRequests>().sendRequest(request(), **source);
}

#include "moc_ComputerFileModel.cpp"
