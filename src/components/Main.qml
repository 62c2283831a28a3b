import QtQuick
import QtQuick.Window
import Vyn

Window {
    visible: true
    width: 480
    height: 320
    color: Theme.content
}
