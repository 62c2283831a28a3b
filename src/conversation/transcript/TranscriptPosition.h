#pragma once

#include <QString>
#include <optional>
#include <variant>

/// The position that the list should scroll to. `revision` distinguishes requests for the same position.
struct TranscriptPosition {
    /// The message begins `inset` pixels below the top of the view.
    struct Top {
        QString message;
        double inset = 0;
        bool operator==(const Top&) const = default;
    };
    struct Center {
        QString message;
        bool operator==(const Center&) const = default;
    };
    struct Send {
        QString id;
        bool operator==(const Send&) const = default;
    };
    struct Bottom {
        bool operator==(const Bottom&) const = default;
    };
    using Target = std::variant<Top, Center, Send, Bottom>;

    std::optional<Target> target;
    int revision = 0;

    bool operator==(const TranscriptPosition&) const = default;

    void jump(Target to) {
        target = std::move(to);
        ++revision;
    }
};
