#include "VynRequest.h"

#include "IdText.h"
#include "Translated.h"

#include <QStringList>

namespace {

using Peer = VynRequest::Peer;
using Field = std::optional<QString> Peer::*;

/// Returns the field of the first of the two that has it.
std::optional<QString> either(const std::optional<Peer>& peer, const std::optional<Peer>& other,
                              Field field) {
    if (peer && (*peer).*field)
        return (*peer).*field;
    return other ? (*other).*field : std::nullopt;
}

QString handleOf(const std::optional<QString>& username) {
    return username ? '@' + *username : QString();
}

} // namespace

bool VynRequest::matches(const QString& vyn, bool received) const {
    return isPlainID(requestId) && version >= 0 && status() == u"asked" &&
           (kind == u"message" || kind == u"vyn_communication") && isID(source()) && isID(vynUserId) &&
           source() != vynUserId && (received ? vynUserId : source()) == vyn &&
           (!targetAccount || targetAccount->userId == vynUserId) &&
           (!sourceAccount || sourceAccount->userId == source());
}

const std::optional<Peer>& VynRequest::peer(const QString& account) const {
    return account == vynUserId ? sourceAccount : targetAccount;
}

bool VynRequest::available(const QString& account) const {
    const auto& known = peer(account);
    return (account == vynUserId ? sourceVynAvailable : vynAvailable).value_or(true) &&
           (!known || known->isAvailable());
}

std::optional<QString> VynRequest::peerName(const QString& account) const {
    if (account != vynUserId)
        return vynDisplayName;
    return sourceVynUserId ? sourceVynDisplayName : requesterDisplayName;
}

QString VynRequest::identity(const QString& account, const std::optional<Peer>& fallback) const {
    if (!available(account) || (fallback && !fallback->isAvailable()))
        return {};
    const bool isReceived = account == vynUserId;
    const auto known = [&](Field field) { return either(peer(account), fallback, field); };
    const auto handle = handleOf(known(&Peer::username));
    if (known(&Peer::kind) != u"vyn" && !(isReceived && sourceVynUserId))
        return handle;

    auto creator = handleOf(known(&Peer::creatorUsername));
    if (creator.isEmpty())
        creator = known(&Peer::creatorDisplayName)
                      .value_or(isReceived ? requesterDisplayName.value_or(QString()) : QString());
    const auto made = creator.isEmpty() ? translated("Vyn") : translated("Vyn by %1").arg(creator);
    return handle.isEmpty() ? made : handle + " · " + made;
}
