import QtQuick
import Vyn

/// A field for a password or another secret. It hides the text, and input methods don't learn it.
TextField {
    echoMode: TextInput.Password
    passwordCharacter: "•"
    inputMethodHints: Qt.ImhSensitiveData | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText
}
