#pragma once

#include <QJsonObject>
#include <map>
#include <optional>

/// The engines that an agent's runtime can work with.
enum class VynRuntime { vyn, codex, claudeCode };

/// "vyn", "codex" and "claude_code".
QString wireName(VynRuntime engine);
QString titleOf(VynRuntime engine);

/// What an agent's computer says of its engines.
struct RuntimeSnapshot {
    enum class Readiness { checking, missing, signIn, limited, ready, unknown };
    static QString textOf(Readiness readiness);
    /// Whether an agent can work with such an engine.
    static bool isAvailable(Readiness readiness) {
        return readiness == Readiness::ready || readiness == Readiness::unknown;
    }

    RuntimeSnapshot() = default;
    explicit RuntimeSnapshot(const QJsonObject& report);

    /// The one in use; none when the report names no known engine.
    std::optional<VynRuntime> current;
    std::map<VynRuntime, Readiness> readiness;
    Readiness readinessOf(VynRuntime engine) const;

    bool operator==(const RuntimeSnapshot&) const = default;
};
