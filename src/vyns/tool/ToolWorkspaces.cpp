#include "Files.h"
#include "IdText.h"
#include "Json.h"
#include "NetworkError.h"
#include "VynCLI.h"
#include "VynConnection.h"

#include <QFileInfo>

namespace {

/// The agent and the profile to which a workspace belongs. The agent tool writes this file.
struct Binding {
    QString assistantId;
    /// The name of the agent tool's profile.
    QString accountRef;
};
BOOST_DESCRIBE_STRUCT(Binding, (), (assistantId, accountRef))

struct Tenant {
    QString assistantId;
};
BOOST_DESCRIBE_STRUCT(Tenant, (), (assistantId))

QString folderOf(const VynCLI& cli, const QString& workspace) {
    return cli.home + "/agents/" + workspace;
}

/// Returns nothing if the file is missing or has other contents.
template <class T>
std::optional<T> readBinding(const VynCLI& cli, const QString& workspace) {
    try {
        const auto text = Files::read(folderOf(cli, workspace) + "/agent.json");
        return text ? std::optional(decodeJson<T>(*text)) : std::nullopt;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

/// Whether the name of a workspace, which comes from the service, is safe as the name of a folder.
bool isFolderName(const QString& name) {
    return !name.isEmpty() && !name.startsWith('-') && name != u"." && name != u".." &&
           std::ranges::none_of(name, [](QChar letter) {
               return letter == u'/' || letter == u'\\' || letter == u':' ||
                      letter.category() == QChar::Other_Control;
           });
}

} // namespace

QString VynCLI::workspace(const QString& agent) const {
    if (!isID(agent))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    const auto name = "vyn-" + QUuid(agent).toString(QUuid::Id128).first(12);
    if (!QFileInfo::exists(folderOf(*this, name)))
        return name;
    const auto tenant = readBinding<Tenant>(*this, name);
    if (!tenant || tenant->assistantId != agent)
        throw Failure(Failure::Kind::occupied);
    return name;
}

bool VynCLI::isHere(const VynConnection& connection) const {
    constexpr QByteArrayView prefix = "vyn-cli-";
    constexpr auto idLength = 36;
    QByteArray text;
    try {
        text = Files::read(home + "/client-id").value_or(QByteArray());
    } catch (const FileFailure&) {
        return false;
    }
    const auto own = QString::fromUtf8(text.mid(prefix.size(), idLength));
    return text.startsWith(prefix) && isID(own) && isID(connection.machine) &&
           QUuid(own) == QUuid(connection.machine);
}

QString VynCLI::boundProfile(const VynConnection& connection) const {
    const auto binding = isHere(connection) && isFolderName(connection.name)
                             ? readBinding<Binding>(*this, connection.name)
                             : std::nullopt;
    if (!binding || binding->accountRef.isEmpty() || binding->accountRef.startsWith('-') ||
        binding->assistantId != connection.setup)
        throw Failure(Failure::Kind::occupied);
    return binding->accountRef;
}

void VynCLI::validate(const VynConnection& connection, const QString& profile) const {
    if (boundProfile(connection) != profile)
        throw Failure(Failure::Kind::occupied);
}

Task<QString> VynCLI::verifiedBinding(VynCLI cli, VynConnection connection, QString owner) {
    co_return co_await verifiedProfile(cli, owner, cli.boundProfile(connection));
}

Task<QString> VynCLI::pairingProfile(VynCLI cli, QString agent, QString account) {
    const auto binding = readBinding<Binding>(cli, cli.workspace(agent));
    if (binding)
        try {
            co_return co_await verifiedProfile(cli, account, binding->accountRef);
        } catch (const Failure&) {
            // That sign-in has ended, so use the account's own profile.
        }
    co_return co_await profile(cli, account);
}
