import QtQuick
import QtQuick.Templates as T
import Vyn

/// Edits a date, a time or both, in the order of the person's country. Digits and the arrow keys change one
/// part after the other; Space or the button at the end opens a calendar. The field doesn't change `value`
/// itself, but emits `edited`. Its `text` isn't drawn, but used by screen readers.
T.Control {
    id: field

    property alias value: model.moment
    property alias showsDate: model.showsDate
    property alias showsTime: model.showsTime
    /// Doesn't convert the value to the local time zone.
    property alias utc: model.utc
    /// Smaller, for rows of settings.
    property bool compact: false
    property string text
    /// Digits have been typed that `edited` hasn't reported yet, because others may follow.
    readonly property alias composing: model.composing

    signal edited(date value)

    function commitText() {
        model.finish();
    }

    function openCalendar() {
        calendar.active = true;
        calendar.item.openAt(field);
    }

    implicitWidth: Math.ceil(line.implicitWidth) + leftPadding + rightPadding
    implicitHeight: compact ? 28 : 38
    leftPadding: mirrored ? end.width + 4 : compact ? 10 : 11
    rightPadding: mirrored ? compact ? 10 : 11 : end.width + 4
    focusPolicy: Qt.StrongFocus
    opacity: enabled ? 1 : Theme.disabledOpacity
    Accessible.role: Accessible.EditableText
    Accessible.name: text
    Accessible.description: model.text
    onActiveFocusChanged: activeFocus ? model.select(model.current) : model.finish()

    Keys.onPressed: event => {
        const forward = mirrored ? -1 : 1;
        event.accepted = true;
        if (event.modifiers & (Qt.ControlModifier | Qt.AltModifier))
            event.accepted = false;
        else if (event.key === Qt.Key_Left)
            model.move(-forward);
        else if (event.key === Qt.Key_Right)
            model.move(forward);
        else if (event.key === Qt.Key_Up)
            model.step(1);
        else if (event.key === Qt.Key_Down)
            model.step(-1);
        else if (event.key === Qt.Key_Space && showsDate)
            openCalendar();
        else
            event.accepted = model.type(event.text);
        // Return may confirm the page, which needs the typed value.
        if (event.key === Qt.Key_Return || event.key === Qt.Key_Enter)
            model.finish();
    }

    Announcement {
        id: voice
    }

    DateFieldModel {
        id: model

        onEdited: value => field.edited(value)
    }

    background: Rectangle {
        radius: field.compact ? Theme.popupButtonRadius : Theme.fieldRadius
        color: field.compact ? Theme.popupFill : "transparent"

        FieldBackground {
            anchors.fill: parent
            visible: !field.compact
            edited: field.activeFocus
        }

        FocusRing {
            around: parent.radius
            visible: field.compact && field.visualFocus
        }
    }

    contentItem: Item {
        Row {
            id: line

            // Dates keep their order in right-to-left languages.
            LayoutMirroring.enabled: false
            height: parent.height

            Repeater {
                model: model.parts

                Item {
                    id: part

                    required property int place
                    required property string text
                    required property string name
                    readonly property bool edited: field.activeFocus && name !== "" && place === model.current
                    /// Space beside a colon, so that the highlight of the next part doesn't touch it.
                    readonly property real gap: text === ":" ? 3 : 0

                    implicitWidth: letters.implicitWidth + 2 * gap
                    height: line.height
                    onEditedChanged: edited && ScreenReader.follow(this)
                    onTextChanged: edited && voice.announce(text)
                    Accessible.ignored: name === ""
                    Accessible.role: Accessible.EditableText
                    Accessible.name: name + " " + text
                    Accessible.focusable: true
                    Accessible.focused: edited

                    Rectangle {
                        anchors.centerIn: parent
                        width: parent.width + 2
                        height: 22
                        radius: 5
                        color: Theme.accentFill
                        visible: part.edited
                    }

                    Label {
                        id: letters

                        x: part.gap
                        height: parent.height
                        verticalAlignment: Text.AlignVCenter
                        style: field.compact ? Label.Callout : Label.Body
                        color: part.edited ? Theme.accentText : Theme.ink
                        text: part.text
                        Accessible.ignored: true
                    }

                    MouseArea {
                        anchors.fill: parent
                        onClicked: {
                            field.forceActiveFocus(Qt.MouseFocusReason);
                            model.select(part.place);
                        }
                    }
                }
            }
        }
    }

    Clickable {
        id: end

        x: field.mirrored ? 0 : field.width - width
        width: field.compact ? 26 : 36
        height: field.height
        focusPolicy: Qt.NoFocus
        text: field.showsDate ? qsTr("Calendar") : qsTr("Change the time")
        onClicked: {
            if (field.showsDate) {
                field.openCalendar();
            } else {
                field.forceActiveFocus(Qt.MouseFocusReason);
                model.step(pressY < height / 2 ? 1 : -1);
            }
        }

        contentItem: Icon {
            size: field.compact ? 16 : 18
            name: field.showsDate && !field.compact ? "calendar" : "chevron.up.chevron.down"
            color: Theme.secondary
        }
    }

    Loader {
        id: calendar

        active: false

        sourceComponent: CalendarPopover {
            chosen: model.day
            onPicked: day => {
                close();
                model.setDay(day);
            }
        }
    }
}
