#include "Observed.h"

#include <algorithm>
#include <private/qproperty_p.h>
#include <vector>

/// Reads the values in a new binding each time, and notifies the binding that is being evaluated when they
/// change.
class Reading::Reader {
public:
    explicit Reader(Reading& reading)
        : reading(reading) {}

    void read() {
        follower = QPropertyBindingPrivate::currentlyEvaluatingBinding();
        // Stop observing the values that were read last time.
        changes.emplace();
        if (missed)
            missed->changes.reset();
        begins = true;
        auto binding = std::ranges::find_if_not(bindings, isHeld);
        if (binding == bindings.end())
            binding = bindings.insert(binding, Qt::makePropertyBinding([this] { return count(); }));
        changes->setBinding(*binding);
        // At the end of a property update group, Qt notifies observers through the bindings that read the
        // values by then. This binding has to be one of them.
        QPropertyBindingPrivate::get(*binding)->scheduleNotify();
        changes->value();
    }

private:
    /// While Qt propagates a change, it holds the bindings that it has evaluated, with pointers to the values
    /// that they had read. Such a binding can't be reused yet, nor released: Qt doesn't free a binding if it
    /// holds the last reference.
    static bool isHeld(const QPropertyBinding<int>& binding) {
        return QPropertyBindingPrivate::get(binding)->ref > 1;
    }

    int count() {
        if (std::exchange(begins, false)) {
            reading.read();
            return 0;
        }
        // Qt doesn't notify a binding while it is being updated. Observe the values once more, to notify it
        // of the next change.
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

void Reading::evaluate() {
    if (!reader)
        reader = std::make_unique<Reader>(*this);
    reader->read();
}
