import QtQuick

/// Opens a sheet or a popover, whose file is only loaded then. Both items are deleted after it has closed.
Item {
    id: place

    /// The name of the QML file, without its suffix.
    required property string view
    /// See `LateView`.
    property alias values: ties.values
    property alias handlers: ties.handlers
    property QtObject sheet: null

    signal closed

    function begin() {
        make().open();
    }

    /// Creates the sheet without opening it, for example to call `openBeside`.
    function make(): QtObject {
        ties.given = values;
        sheet = Qt.createComponent(view + ".qml").createObject(parent, values);
        return sheet;
    }

    LateTies {
        id: ties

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
