package com.zozereror.game;

public class MChannel {
    static native void onLogin(String user);
    static native void onLogout();
    static native void onPay(String result);
    static native void onfbShare(String result);
    static native void startAnimations();

    static void setServer_tw(String json) { Notes.add("MChannel.setServer_tw", json); }
    static void setRole_tw(String json) { Notes.add("MChannel.setRole_tw", json); }
    static void retryDownload(String json) { Notes.add("MChannel.retryDownload", json); }
    static int getExpansionStatus(String json) { return 3; }
    static int getExpansionProgress(String json) { return 100; }
    static String getExteralPakageDir() { return "/sdcard"; }
}
