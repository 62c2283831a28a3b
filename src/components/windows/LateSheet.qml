import QtQuick

/// Opens a sheet or a popover whose file is read only then. Both go once it is closed.
Item {
    id: place

    /// The name of the file, without its ending.
    required property string view
    property var values: ({})
    property QtObject sheet: null

    signal aboutToShow
    signal closed

    function begin() {
        make().open();
    }

    /// For whoever opens it in another way.
    function make(): QtObject {
        sheet = Qt.createComponent(view + ".qml").createObject(parent, values);
        return sheet;
    }

    Connections {
        target: place.sheet

        function onAboutToShow() {
            place.aboutToShow();
        }

        function onClosed() {
            // It goes before what it shows.
            place.sheet.destroy();
            place.destroy();
            place.closed();
        }
    }
}
