#include "VynPhone.h"

#include "APIRequest.h"
#include "FailureReporter.h"
#include "IdText.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "TypedNumber.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

/// Thrown if the number or the price has changed since the person agreed to it.
class Changed final : public Failure {
public:
    QString description() const override { return VynPhone::tr("The number or price changed. Check again."); }
};

QString reasonOf(const std::exception& failure) {
    if (const auto* const refusal = dynamic_cast<const APIRefusal*>(&failure)) {
        const auto type = refusal->type.value_or(QString());
        if (refusal->status == 402)
            return VynPhone::tr("Not enough credits.");
        if (type == u"phone_line_number_taken" || type == u"phone_number_unavailable")
            return VynPhone::tr("That number is no longer available.");
        if (type == u"phone_call_in_progress")
            return VynPhone::tr("A call is already in progress.");
        if (type == u"PHONE_LINE_CHANGED" || type == u"phone_line_already_exists" ||
            type == u"phone_line_purchase_unfinished")
            return VynPhone::tr("The line changed. Check its status.");
        return refusal->description();
    }
    return dynamic_cast<const Changed*>(&failure)
               ? describe(failure)
               : VynPhone::tr("Couldn’t confirm the result. Check the current status.");
}

void require(bool holds) {
    if (!holds)
        throw Changed();
}

bool isDigit(QChar letter) {
    return letter >= u'0' && letter <= u'9';
}

} // namespace

VynPhone::VynPhone(Session session, ManagedVyn vyn)
    : session(std::move(session))
    , vyn(std::move(vyn))
    , path(this->vyn.path() + "/phone") {
    validCode.setBinding([this] {
        const auto& code = areaCode.value();
        return code.isEmpty() || (code.size() == 3 && std::ranges::all_of(code, isDigit));
    });
}

void VynPhone::type(const QString& text) {
    const auto code = typedNumber(text);
    if (code == areaCode)
        return;
    areaCode = code;
    choices = std::nullopt;
    error = QString();
}

Task<VynPhoneStatus> VynPhone::readStatus() {
    if (!vyn.profile.belongs(session.account.id) || session.currentProfile().userType == 1)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto read = co_await session.read<VynPhoneStatus>(APIRequest(path, HTTPMethod::get));
    const auto& line = read.line;
    if (read.agentUserId != vyn.profile.id ||
        (line && (line->agentUserId != read.agentUserId || !isID(line->id) || line->status == u"released")))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return read;
}

void VynPhone::load() {
    if (busy)
        return;
    busy = true;
    error = QString();
    choices = std::nullopt;
    callRequested = false;
    scope.start(reload());
}

Task<> VynPhone::reload() {
    const auto ended = qScopeGuard([this] { busy = false; });
    try {
        const auto read = co_await readStatus();
        if (!status.value())
            type(read.defaultAreaCode.value_or(QString()));
        status = read;
    } catch (const std::exception& failure) {
        status = std::nullopt;
        error = describe(failure);
    }
}

void VynPhone::search() {
    if (busy || !status.value() || status.value()->line || !validCode)
        return;
    busy = true;
    error = QString();
    choices = std::nullopt;
    scope.start(find(areaCode));
}

Task<> VynPhone::find(QString code) {
    const auto ended = qScopeGuard([this] { busy = false; });
    try {
        Parameters query;
        if (!code.isEmpty())
            query["area_code"] = code;
        const auto found = co_await session.read<PhoneChoices>(
            APIRequest(path + "/available", HTTPMethod::get, std::move(query)));
        if (areaCode != code)
            co_return;
        if (!found.answers(code))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        choices = found;
    } catch (const std::exception& failure) {
        if (areaCode != code)
            co_return;
        if (NetworkError::is(failure, NetworkError::Kind::unavailable))
            status = std::nullopt;
        error = tr("Couldn’t load numbers. Try again.");
    }
}

void VynPhone::confirm(const Action& action) {
    if (busy || !status.value())
        return;
    busy = true;
    submitting = true;
    error = QString();
    scope.start(carryOut(action));
}

Task<> VynPhone::carryOut(Action action) {
    const auto ended = qScopeGuard([this] {
        submitting = false;
        busy = false;
    });
    const auto open = session.get<PendingWork>().begin();
    QString reason;
    try {
        const bool hadLine = status.value()->line.has_value();
        status = co_await readStatus();
        switch (action.kind) {
        case Action::Kind::buy:
            co_await buy(action, hadLine);
            break;
        case Action::Kind::call:
            co_await call(action);
            break;
        case Action::Kind::release:
            co_await release(action);
            break;
        }
    } catch (const std::exception& failure) {
        reason = reasonOf(failure);
        choices = std::nullopt;
        status = std::nullopt;
    }
    if (!reason.isEmpty()) {
        try {
            status = co_await readStatus();
            const auto& line = status.value()->line;
            callRequested = callRequested && line && line->id == action.line.id;
        } catch (const std::exception&) {
            // The first error is more useful.
        }
        error = reason;
    }
    if (!page && !error.value().isEmpty())
        session.get<FailureReporter>().reportInBackground(error, vyn.name());
}

Task<> VynPhone::buy(Action action, bool hadLine) {
    const auto offered = choices.value();
    const auto now = *status.value();
    require(!hadLine && !now.line && now.price == action.price && offered && offered->price == action.price &&
            std::ranges::count(offered->numbers, action.number, &PhoneChoices::Number::phoneNumber) > 0);
    choices = std::nullopt;
    auto request = APIRequest(path, HTTPMethod::post).json({{"phone_number", action.number}});
    (*request.headers)["Idempotency-Key"] = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    const auto line = co_await session.read<VynPhoneStatus::Line>(request);
    require(line.phoneNumber == action.number && line.agentUserId == vyn.profile.id);
    callRequested = false;
    status = co_await readStatus();
}

Task<> VynPhone::call(Action action) {
    const auto now = *status.value();
    const auto& before = action.line;
    require(!callRequested && now.callable() && now.line->id == before.id &&
            now.line->phoneNumber == before.phoneNumber && now.ownerPhone == action.ownerPhone);
    const auto costOf = [](const VynPhoneStatus::Line& line) {
        return std::tuple(line.includedMinutesRemaining, line.overageAtomsPerMinute, line.extraRate(),
                          line.monthlyPriceAtoms);
    };
    if (costOf(*now.line) != costOf(before)) {
        error = tr("Minutes or rates changed. Review the updated call cost.");
        co_return;
    }
    const auto reply =
        co_await session.read<Call>(APIRequest(path + "/call", HTTPMethod::post).json(QJsonObject()));
    require(reply.lineId == before.id);
    callRequested = true;
}

Task<> VynPhone::release(Action action) {
    const auto now = status.value()->line;
    const auto& before = action.line;
    require(now && now->canRelease() && now->id == before.id && now->phoneNumber == before.phoneNumber &&
            now->integrationId == before.integrationId);
    const auto line = co_await session.read<VynPhoneStatus::Line>(
        APIRequest(path, HTTPMethod::delete_, Parameters{{"expected_line_id", before.id}}));
    require(line.id == before.id && line.phoneNumber == before.phoneNumber && line.status == u"released");
    callRequested = false;
    status = co_await readStatus();
}

#include "moc_VynPhone.cpp"
