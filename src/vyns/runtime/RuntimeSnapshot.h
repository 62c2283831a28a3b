#pragma once

#include <QJsonObject>
#include <map>
#include <optional>

/// The engines that an agent's runtime can work with.
enum class VynRuntime { vyn, codex, claudeCode };

/// The name of the engine in requests: "vyn", "codex" or "claude_code".
QString wireName(VynRuntime engine);
QString titleOf(VynRuntime engine);

/// The engines of an agent's computer, as the computer reports them.
struct RuntimeSnapshot {
    enum class Readiness { checking, missing, signIn, limited, ready, unknown };
    static QString textOf(Readiness readiness);
    /// Whether an agent can use an engine with this readiness.
    static bool isAvailable(Readiness readiness) {
        return readiness == Readiness::ready || readiness == Readiness::unknown;
    }

    RuntimeSnapshot() = default;
    explicit RuntimeSnapshot(const QJsonObject& report);

    /// The engine in use; absent if the report contains no known engine.
    std::optional<VynRuntime> current;
    std::map<VynRuntime, Readiness> readiness;
    Readiness readinessOf(VynRuntime engine) const;

    bool operator==(const RuntimeSnapshot&) const = default;
};
