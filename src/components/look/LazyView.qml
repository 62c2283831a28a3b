import QtQuick

/// A view whose file is only loaded when it is needed, so that the program starts faster.
Loader {
    id: place

    /// The name of the QML file, without its suffix.
    required property string view
    /// The view's properties. Later changes are passed on to the view.
    property alias values: bindings.values
    /// Handlers for the view's signals, by the names of the signals.
    property alias handlers: bindings.handlers
    property bool wanted: true
    property bool complete: false

    function follow() {
        if (!complete)
            return;
        bindings.given = values;
        if (wanted)
            setSource(view + ".qml", Object.assign({ focus: true }, values));
        else
            source = "";
    }

    focus: wanted
    onWantedChanged: follow()
    Component.onCompleted: {
        complete = true;
        follow();
    }

    LazyBindings {
        id: bindings

        item: place.item
    }
}
