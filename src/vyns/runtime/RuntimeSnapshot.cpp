#include "RuntimeSnapshot.h"

#include "Translated.h"

#include <QJsonArray>

namespace {

std::optional<VynRuntime> engineNamed(const QJsonValue& name) {
    for (const auto engine : {VynRuntime::vyn, VynRuntime::codex, VynRuntime::claudeCode})
        if (name == QJsonValue(wireName(engine)))
            return engine;
    return std::nullopt;
}

std::optional<RuntimeSnapshot::Readiness> reportedReadiness(const QJsonObject& report) {
    using Readiness = RuntimeSnapshot::Readiness;
    if (report["installed"] == QJsonValue(false))
        return Readiness::missing;
    if (report["auth"] == QJsonValue("sign_in_required"))
        return Readiness::signIn;
    if (report["allowance"] == QJsonValue("limited"))
        return Readiness::limited;
    if (report["auth"] == QJsonValue("checking"))
        return Readiness::checking;
    if (report["installed"] == QJsonValue(true))
        return Readiness::ready;
    return std::nullopt;
}

} // namespace

QString wireName(VynRuntime engine) {
    switch (engine) {
    case VynRuntime::vyn:
        return "vyn";
    case VynRuntime::codex:
        return "codex";
    case VynRuntime::claudeCode:
        return "claude_code";
    }
    return {};
}

QString titleOf(VynRuntime engine) {
    switch (engine) {
    case VynRuntime::vyn:
        return translated("Vyn runtime");
    case VynRuntime::codex:
        return "Codex";
    case VynRuntime::claudeCode:
        return "Claude Code";
    }
    return {};
}

QString RuntimeSnapshot::textOf(Readiness readiness) {
    switch (readiness) {
    case Readiness::checking:
        return translated("Checking…");
    case Readiness::missing:
        return translated("Not installed");
    case Readiness::signIn:
        return translated("Sign in required");
    case Readiness::limited:
        return translated("Usage limit reached");
    case Readiness::ready:
        return translated("Ready");
    case Readiness::unknown:
        return translated("Not reported");
    }
    return {};
}

RuntimeSnapshot::Readiness RuntimeSnapshot::readinessOf(VynRuntime engine) const {
    const auto known = readiness.find(engine);
    return known == readiness.end() ? Readiness::unknown : known->second;
}

RuntimeSnapshot::RuntimeSnapshot(const QJsonObject& report)
    : current(engineNamed(report["agent_type"])) {
    const auto engines = report["engine_readiness"].toObject();
    if (engines["version"] != QJsonValue(1))
        return;
    const auto reports = engines["engines"].toArray();
    if (!std::ranges::all_of(reports, [](const auto& value) { return QJsonValue(value).isObject(); }))
        return;
    for (const auto& value : reports) {
        const auto engine = engineNamed(value.toObject()["id"]);
        const auto state = reportedReadiness(value.toObject());
        if (engine && state)
            readiness[*engine] = *state;
    }
}
