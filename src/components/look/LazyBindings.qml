import QtQuick

/// Connects an object that is created later as if it had been declared in place: passes changed values on to
/// its properties, and calls the handlers of its signals.
QtObject {
    id: bindings

    /// The object, or null before it is created.
    property QtObject item: null
    property var values: ({})
    /// Functions by the names of the signals that call them.
    property var handlers: ({})
    /// The values that the object already has.
    property var given: ({})

    function give() {
        for (const name in values) {
            // Skip null: an object that the item uses may be deleted a moment before the item.
            if (values[name] !== given[name] && (values[name] ?? null) !== null)
                item[name] = values[name];
        }
        given = values;
    }

    function hear(made: QtObject) {
        // This object, too, may be deleted a moment before the item.
        const place = bindings;
        for (const name in handlers) {
            const handler = handlers[name];
            made[name].connect((...told) => place.item === made && handler(...told));
        }
    }

    onValuesChanged: item && give()
    onItemChanged: item && hear(item)
}
