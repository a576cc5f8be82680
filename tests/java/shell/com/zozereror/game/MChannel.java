package com.zozereror.game;

public class MChannel {
    /** A login by other means than the plugin's: {"uid", "sessionId"}. It fails unless `nativeOnLoginResult` brings the ticket within seconds. */
    static native void onLogin(String user);
    /** Without effect. */
    static native void onLogout();
    /** Back from a store of the app's own: {"result": 0}; 2 the same without a word, 3 no such product. */
    static native void onPay(String result);
    /** Says that it was shared, whatever the text. */
    static native void onfbShare(String result);
    /** The store has closed without a result: the game goes on. */
    static native void startAnimations();

    /** Without a caller so far; all take JSON. */
    static void killLogin(String json) { Notes.add("MChannel.killLogin", json); }
    static void bindAccount(String json) { Notes.add("MChannel.bindAccount", json); }
    static void fbShare(String json) { Notes.add("MChannel.fbShare", json); }
    static void fbInvite(String json) { Notes.add("MChannel.fbInvite", json); }
    static void retryDownload(String json) { Notes.add("MChannel.retryDownload", json); }
    static int getExpansionStatus(String json) { return 3; }
    static int getExpansionProgress(String json) { return 100; }
    static String getExteralPakageDir() { return "/sdcard"; }
    /** Who plays: {"serverId"}; {"url", "serverId", "roleId", "roleName"}. */
    static void setServer_tw(String json) { Notes.add("MChannel.setServer_tw", json); }
    static void setRole_tw(String json) { Notes.add("MChannel.setRole_tw", json); }
}
