#include "VynCreation.h"

#include "APIRequest.h"
#include "Chat.h"
#include "Files.h"
#include "IdText.h"
#include "Inbox.h"
#include "NetworkError.h"
#include "StartAndWait.h"
#include "VynComputer.h"
#include "VynReplyRetries.h"

#include <QScopeGuard>

namespace {

/// The response to creating a chat for an agent that has none.
struct Link {
    QString conversationId;
};
BOOST_DESCRIBE_STRUCT(Link, (), (conversationId))

/// Whether the refusal proves that earlier attempts haven't created the agent either.
bool refusesForGood(const APIRefusal& refusal) {
    return (refusal.status == 409 && refusal.type == u"cloud_computer_limit_reached") ||
           (refusal.status == 400 && refusal.type == u"assistant_create_invalid_name");
}

} // namespace

VynCreation::VynCreation(Session session)
    : SessionPart(std::move(session))
    , cli(VynCLI::ofThisUser())
    , localSetup(cli, this->session)
    , file(directory(this->session.account.id) + "/request") {
    try {
        if (const auto content = Files::read(file))
            pending = decodeJson<Attempt>(*content);
    } catch (const std::exception&) {
        // An unreadable request can't be repeated.
    }
    this->session.get<VynReplyRetries>().agentHere = [this](const QString& chat) { return startHere(chat); };
}

VynCreation::~VynCreation() = default;

void VynCreation::end() {
    localSetup.cancel();
    SessionPart::end();
}

QString VynCreation::directory(const QString& account) {
    return Files::applicationSupport() + '/' + bundleIdentifier + "/VynCreation/" +
           Files::hashedName(account);
}

bool VynCreation::valid(const QString& name) {
    return !name.isEmpty() && !name.contains(QChar('\0')) && name.toUcs4().size() <= 100;
}

Task<Chat> VynCreation::create(QString name, bool local) {
    const auto made = std::make_shared<Chat>();
    co_await startAndWait(scope, [this, name = name.trimmed(), local, made]() -> Task<> {
        *made = co_await make(name, local);
    });
    co_return *made;
}

Task<Chat> VynCreation::make(QString name, bool local) {
    if (working || !session.token() || !valid(name))
        throw NetworkError(NetworkError::Kind::unavailable);
    working = true;
    const auto done = qScopeGuard([this] { working = false; });

    const bool fresh = !pending.value();
    const auto attempt = pending.value().value_or(Attempt{QUuid::createUuid(), name, local});
    if (attempt.name != name || attempt.local != local)
        throw NetworkError::serverError(tr("Retry the previous request first."));
    // Check the agent tool before sending the request: without the tool, the agent would have no computer.
    const auto profile = local && fresh ? co_await VynCLI::profile(cli, session.account.id) : QString();
    checkCancelled();
    if (!session.token())
        throw Interrupted();
    save(attempt);

    const auto made = co_await requestCreation(attempt, fresh);
    const auto vyn = co_await identify(made);
    checkCancelled();
    if (!session.token())
        throw Interrupted();
    VynComputer::Intent{.vyn = vyn, .local = local}.save(session.account.id);
    if (local)
        computer(vyn)->connectHere(profile);
    else
        computer(vyn)->checkCreated();
    forget();

    const Chat chat{.conversationId = vyn.chat,
                    .type = "direct",
                    .title = made.displayName.value_or(name),
                    .assistantId = vyn.id,
                    .avatarUrl = made.agentUser ? made.agentUser->avatarUrl : std::nullopt,
                    .memberIds = QStringList{vyn.agent},
                    .peerKind = "agent"};
    auto& inbox = session.get<Inbox>();
    inbox.insert(chat);
    scope.start(inbox.load({}));
    co_return chat;
}

Task<VynProfile> VynCreation::requestCreation(Attempt attempt, bool fresh) {
    QJsonObject body{{"display_name", attempt.name},
                     {"create_agent_user", true},
                     {"create_sandbox", !attempt.local},
                     {"request_id", toJson(attempt.request)}};
    if (attempt.local)
        body["settings"] =
            QJsonObject{{"runtime", "cli"}, {"runtime_target", QJsonObject{{"kind", "local"}}}};
    try {
        co_return co_await session.read<VynProfile>(
            APIRequest("/me/assistants", HTTPMethod::post).json(body));
    } catch (const APIRefusal& refusal) {
        if (session.token() && (fresh || refusesForGood(refusal)))
            forget();
        throw;
    }
}

Task<VynIdentity> VynCreation::identify(VynProfile made) {
    const auto require = [](bool condition) {
        if (!condition)
            throw NetworkError(NetworkError::Kind::invalidResponse);
    };
    require(made.creatorUserId == session.account.id && made.accountUserId != session.account.id &&
            isID(made.id) && isID(made.accountUserId));
    auto chat = made.conversationId;
    if (!chat)
        chat = (co_await session.read<Link>(
                    APIRequest("/me/assistants/" + pathSegment(made.id) + "/conversation", HTTPMethod::post)))
                   .conversationId;
    require(isID(*chat));
    co_return VynIdentity{.id = made.id, .chat = *chat, .agent = made.accountUserId};
}

void VynCreation::save(const Attempt& attempt) {
    Files::makeFolder(directory(session.account.id));
    Files::write(file, encodeJson(attempt));
    pending = attempt;
}

void VynCreation::forget() {
    pending = std::nullopt;
    try {
        Files::remove(file);
    } catch (const FileFailure&) {
        // The request may be repeated after a restart, but that doesn't create a second agent.
    }
}

void VynCreation::resume(const Chat& chat) {
    if (chat.type != u"direct" || knownComputer(chat.conversationId) || !session.token())
        return;
    const auto intent = VynComputer::Intent::load(chat.conversationId, session.account.id);
    if (intent && intent->vyn.chat == chat.conversationId &&
        (!chat.assistantId || chat.assistantId == intent->vyn.id))
        computer(intent->vyn)->resume(*intent);
}

Task<std::function<Task<>()>> VynCreation::startHere(QString chat) {
    const auto profiles =
        co_await session.read<std::vector<VynProfile>>(APIRequest("/me/assistants", HTTPMethod::get));
    for (const auto& profile : profiles) {
        const VynIdentity vyn{.id = profile.id, .chat = chat, .agent = profile.accountUserId};
        const auto place = VynConnection::current(profile);
        if (profile.matches(vyn, session.account.id) && place && cli.isHere(*place))
            co_return [known = computer(vyn)->shared_from_this()] { return known->bringBack(); };
    }
    co_return {};
}

VynComputer* VynCreation::computer(const VynIdentity& vyn) {
    auto* known = knownComputer(vyn.chat);
    if (known && known->vyn == vyn)
        return known;
    auto all = computers.value();
    const auto made = makeSharedDeletedLater<VynComputer>(vyn, session, cli, localSetup);
    all[vyn.chat] = made;
    computers = std::move(all);
    return made.get();
}

VynComputer* VynCreation::knownComputer(const QString& chat) const {
    const auto& all = computers.value();
    const auto found = all.find(chat);
    return found == all.end() ? nullptr : found->second.get();
}

#include "moc_VynCreation.cpp"
