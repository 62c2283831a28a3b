import QtQuick

/// Opens a sheet or a popover, whose file is only loaded then. Both items are deleted after it has closed.
Item {
    id: place

    /// The name of the QML file, without its suffix.
    required property string view
    /// See `LazyView`.
    property alias values: bindings.values
    property alias handlers: bindings.handlers
    property QtObject sheet: null

    signal closed

    function begin() {
        make().open();
    }

    /// Creates the sheet without opening it, for example to call `openBeside`.
    function make(): QtObject {
        bindings.given = values;
        sheet = Qt.createComponent(view + ".qml").createObject(parent, values);
        return sheet;
    }

    LazyBindings {
        id: bindings

        item: place.sheet
    }

    Connections {
        target: place.sheet

        function onClosed() {
            // Delete the sheet before the objects that it shows.
            place.sheet.destroy();
            place.destroy();
            place.closed();
        }
    }
}
