#include "Observed.h"

#include <algorithm>
#include <private/qproperty_p.h>
#include <vector>

/// Has the values read by a new binding each time, and tells the binding that is being evaluated of changes.
class Reading::Reader {
public:
    explicit Reader(Reading& reading)
        : reading(reading) {}

    void read() {
        follower = QPropertyBindingPrivate::currentlyEvaluatingBinding();
        // The binding that read before lets go of its values.
        changes.emplace();
        if (missed)
            missed->changes.reset();
        begins = true;
        auto binding = std::ranges::find_if_not(bindings, isHeld);
        if (binding == bindings.end())
            binding = bindings.insert(binding, Qt::makePropertyBinding([this] { return count(); }));
        changes->setBinding(*binding);
        // After a group of updates, Qt finds whom to tell by way of the bindings that now read the values.
        QPropertyBindingPrivate::get(*binding)->scheduleNotify();
        changes->value();
    }

private:
    /// Until a change has been told everywhere, Qt keeps the bindings that it evaluated, and pointers to what
    /// they had read. It never frees those that nobody else has by then.
    static bool isHeld(const QPropertyBinding<int>& binding) {
        return QPropertyBindingPrivate::get(binding)->ref > 1;
    }

    int count() {
        if (std::exchange(begins, false)) {
            reading.read();
            return 0;
        }
        // Qt passes over a binding whose own change is just being told. It shall hear of the next one.
        if (follower->isUpdating()) {
            if (!missed)
                missed = std::make_unique<Reader>(reading);
            missed->read();
        }
        return changes->valueBypassingBindings() + 1;
    }

    Reading& reading;
    QPropertyBindingPrivate* follower = nullptr;
    bool begins = false;
    std::vector<QPropertyBinding<int>> bindings;
    std::optional<QProperty<int>> changes;
    std::unique_ptr<Reader> missed;
};

Reading::Reading() = default;
Reading::Reading(Reading&&) noexcept = default;
Reading::~Reading() = default;

void Reading::follow() {
    if (!reader)
        reader = std::make_unique<Reader>(*this);
    reader->read();
}
