import QtQuick

/// Ties something that is made late to its place, as if it had been written down there: it gets the values that change,
/// and its signals are heard.
QtObject {
    id: ties

    /// What was made; null while there is nothing.
    property QtObject item: null
    property var values: ({})
    /// What its signals do, by their names.
    property var handlers: ({})
    /// The values that it has.
    property var given: ({})

    function give() {
        for (const name in values) {
            // What it was made for may go a moment before it.
            if (values[name] !== given[name] && (values[name] ?? null) !== null)
                item[name] = values[name];
        }
        given = values;
    }

    function hear(made: QtObject) {
        // This, too, may go a moment before it.
        const place = ties;
        for (const name in handlers) {
            const handler = handlers[name];
            made[name].connect((...told) => place.item === made && handler(...told));
        }
    }

    onValuesChanged: item && give()
    onItemChanged: item && hear(item)
}
