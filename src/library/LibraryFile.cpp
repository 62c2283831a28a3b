#include "LibraryFile.h"

#include "DownloadName.h"
#include "FoldedText.h"
#include "Hosts.h"
#include "IdText.h"

#include <QCoreApplication>
#include <QUrlQuery>

namespace {

bool isAt(const QString& address, const QString& host) {
    return address.startsWith("https://") && QUrl(address, QUrl::StrictMode).authority() == host;
}

} // namespace

QString LibraryFile::name() const {
    return downloadName({.name = filename, .mediaType = contentType},
                        QCoreApplication::translate("LibraryFile", "File"));
}

QString LibraryFile::path() const {
    return "/media/" + id.toString(QUuid::WithoutBraces).toLower();
}

QString LibraryFile::link() const {
    return isPublic && shareUrl && isAt(*shareUrl, Hosts::current().content) ? *shareUrl : QString();
}

bool LibraryFile::matches(const QString& query) const {
    const auto searched = foldedForSearch(query);
    return foldedForSearch(name()).contains(searched) ||
           foldedForSearch(savedByDisplayName).contains(searched);
}

QString FileInvitation::name() const {
    for (const auto& name : {email, accountName, userId})
        if (name)
            return *name;
    return QCoreApplication::translate("LibraryFile", "Unknown");
}

QString FileInvitation::link(const QUuid& file) const {
    const QUrl address(invitationUrl, QUrl::StrictMode);
    const auto text = [](const QUuid& id) { return id.toString(QUuid::WithoutBraces).toLower(); };
    const auto named = QUrlQuery(address).allQueryItemValues("invitation");
    const bool isOurs = invitationUrl.startsWith("https://") && Hosts::current().isWeb(address) &&
                        address.path().toLower() == "/f/" + text(file) &&
                        named.contains(text(id), Qt::CaseInsensitive);
    return isOurs ? invitationUrl : QString();
}

#include "moc_LibraryFile.cpp"
