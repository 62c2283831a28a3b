#include "VynMail.h"

#include "APIRequest.h"
#include "Dates.h"
#include "FailureReporter.h"
#include "IdText.h"
#include "NetworkError.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

struct MailPage {
    QString address;
    std::vector<VynEmail> messages;
};
BOOST_DESCRIBE_STRUCT(MailPage, (), (address, messages))

[[noreturn]] void refuse(NetworkError::Kind kind = NetworkError::Kind::invalidResponse) {
    throw NetworkError(kind);
}

/// Returns the end of the previous millisecond.
QString timeBefore(const QString& time) {
    const auto moment = dateFromIso(time);
    if (!moment)
        refuse();
    return moment->addMSecs(-1).toString("yyyy-MM-ddTHH:mm:ss.zzz999Z");
}

/// Returns why the agent can't have mail, or an empty text for other errors.
QString issueOf(const std::exception& failure) {
    const auto* const refusal = dynamic_cast<const APIRefusal*>(&failure);
    const auto type = refusal ? refusal->type.value_or(QString()) : QString();
    if (type == u"agent_mail_address_taken")
        return VynMail::tr("That address is taken. Choose another username in Profile.");
    if (type == u"agent_mail_address_invalid")
        return VynMail::tr("Update this Vyn’s username in Profile to set up Mail.");
    if (type == u"agent_mail_unavailable")
        return VynMail::tr("Mail isn’t available for this Vyn yet.");
    return {};
}

} // namespace

VynMail::VynMail(Session session, ManagedVyn vyn)
    : session(std::move(session))
    , vyn(std::move(vyn))
    , path(this->vyn.path() + "/mail") {
    folder = &inbox;
    known.setBinding([this] { return mailbox.value().has_value(); });
    issued.setBinding([this] { return known && mailbox.value()->issued; });
    enabled.setBinding([this] { return known && mailbox.value()->enabled; });
    address.setBinding([this] { return known ? mailbox.value()->address.value_or(QString()) : QString(); });
    busy.setBinding([this] { return pending.value().has_value(); });
    switching.setBinding([this] {
        return busy && (pending.value()->step == Step::turnOn || pending.value()->step == Step::turnOff);
    });
    loadsOlder.setBinding([this] { return busy && pending.value()->step == Step::older; });
}

void VynMail::select(VynMailFolder* wanted) {
    if (wanted == folder)
        return;
    leavePage();
    folder = wanted;
    if (!wanted->loaded)
        start({Step::newest});
}

void VynMail::retry() {
    if (failed)
        start(*failed);
}

void VynMail::leavePage() {
    ++generation;
    message = VynEmail();
    pending = std::nullopt;
    failed = std::nullopt;
    error = QString();
}

Task<> VynMail::perform(Action action) {
    leavePage();
    const int run = generation;
    pending = action;
    const auto ended = qScopeGuard([this, run] {
        if (generation == run)
            pending = std::nullopt;
    });
    try {
        if (!vyn.profile.belongs(session.account.id) || session.currentProfile().userType == 1)
            refuse(NetworkError::Kind::unavailable);
        co_await carryOut(action, run);
    } catch (const std::exception& failure) {
        if (generation == run)
            fail(action, failure);
        else if (action.step == Step::turnOn || action.step == Step::turnOff)
            session.get<FailureReporter>().reportInBackground(failure, vyn.name());
    }
}

Task<> VynMail::carryOut(Action action, int run) {
    switch (action.step) {
    case Step::refresh:
        co_await askStatus(APIRequest(path, HTTPMethod::get), action, run);
        break;
    case Step::turnOn:
    case Step::turnOff: {
        const bool on = action.step == Step::turnOn;
        if (known && mailbox.value()->address && enabled != on && setupIssue.value().isEmpty())
            co_await askStatus(APIRequest(path, HTTPMethod::put).json({{"enabled", on}}), action, run);
        break;
    }
    case Step::newest:
    case Step::older:
        co_await askPage(action.step == Step::older, run);
        break;
    case Step::read:
        co_await askMessage(action.mail, run);
        break;
    }
}

Task<> VynMail::askStatus(APIRequest request, Action action, int run) {
    const auto answer = co_await session.read<VynMailbox>(request);
    if (generation != run)
        co_return;
    const auto before = mailbox.value();
    const bool wasIssued = before && before->issued;
    const bool hasAddress = !answer.address.value_or(QString()).isEmpty();
    if (answer.agentUserId != vyn.profile.id || (answer.issued ? !hasAddress : answer.enabled) ||
        (wasIssued && (!answer.issued || answer.address != before->address)) ||
        (action.step != Step::refresh && answer.enabled != (action.step == Step::turnOn)))
        refuse();
    setupIssue = QString();
    mailbox = answer;
    if (answer.issued && (!wasIssued || action.step == Step::refresh))
        co_await perform({Step::newest});
}

Task<> VynMail::askPage(bool older, int run) {
    auto& shown = *folder.value();
    if (!issued || !mailbox.value()->address || (older && (!shown.more || shown.mails.empty())))
        co_return;
    const auto oldest = older ? shown.mails.back().createdAt : QString();
    auto page = co_await fetchPage(shown.name, oldest);
    // If a whole page of messages has the same time, the service returns them again and again.
    if (older && generation == run && page.size() == size_t(pageSize) && shown.contains(page))
        page = co_await fetchPage(shown.name, timeBefore(oldest));
    if (generation == run)
        shown.addPage(std::move(page), older);
}

Task<std::vector<VynEmail>> VynMail::fetchPage(QString folder, QString before) const {
    const auto owner = *mailbox.value()->address;
    Parameters query{{"folder", folder}, {"limit", QString::number(pageSize)}};
    if (!before.isEmpty())
        query["before"] = before;
    auto page =
        co_await session.read<MailPage>(APIRequest(path + "/messages", HTTPMethod::get, std::move(query)));
    if (page.address != owner)
        refuse();
    co_return std::move(page.messages);
}

Task<> VynMail::askMessage(QString id, int run) {
    if (!isID(id) || std::ranges::count(folder.value()->mails, id, &VynEmail::id) == 0)
        refuse();
    const auto mail =
        co_await session.read<VynEmail>(APIRequest(path + "/messages/" + pathSegment(id), HTTPMethod::get));
    if (generation != run)
        co_return;
    if (mail.id != id || !mail.text)
        refuse();
    message = mail;
}

void VynMail::fail(const Action& action, const std::exception& failure) {
    if (const auto issue = action.step == Step::turnOn ? issueOf(failure) : QString(); !issue.isEmpty()) {
        setupIssue = issue;
        return;
    }
    failed = action;
    error = describe(failure);
    using Kind = NetworkError::Kind;
    const bool isLost =
        std::ranges::any_of(std::array{Kind::unavailable, Kind::invalidResponse, Kind::unauthorized},
                            [&](Kind kind) { return NetworkError::is(failure, kind); });
    if (!isLost)
        return;
    // The loaded data may be outdated or belong to another mailbox, so load everything again.
    mailbox = std::nullopt;
    inbox.clear();
    sent.clear();
    failed = Action{Step::refresh};
}

#include "moc_VynMail.cpp"
