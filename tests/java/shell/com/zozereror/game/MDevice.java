package com.zozereror.game;

public class MDevice {
    /** The notification through which the player opened the game. */
    static String opener = "";

    static String getAppVersion() { return "1.0.0"; }
    static String getPackageName() { return "com.zozereror.game"; }
    static String getMacAddress() { return "02:00:00:00:00:01"; }
    static boolean isWiFiActive() { return true; }
    static boolean lowMemory() { return false; }
    static void openURL(String url) { Notes.add("MDevice.openURL", url); }
    static void pasteboard_copy(String text) { Notes.add("MDevice.pasteboard_copy", text); }
    static void sendBugEmail(String address, String text) { Notes.add("MDevice.sendBugEmail", address, text); }
    static int getSoundDuration(String path) { return new java.io.File(path).isFile() ? 2500 : 0; }

    static void schedulePushVerify(long seconds, String text) { Notes.add("MDevice.schedulePushVerify", seconds, text); }
    static void schedulePushReward(long seconds, String text) { Notes.add("MDevice.schedulePushReward", seconds, text); }
    static void schedulePushTansuo(long seconds, String text) { Notes.add("MDevice.schedulePushTansuo", seconds, text); }
    static void scheduleLocalNotification(long seconds, String text) {
        Notes.add("MDevice.scheduleLocalNotification", seconds, text);
    }
    static void cancelAllLocalNotifications() { Notes.add("MDevice.cancelAllLocalNotifications"); }
    static boolean isFromPushVerify() { return opener.equals("Verify"); }
    static boolean isFromPushReward() { return opener.equals("Reward"); }
    static boolean isFromPushTansuo() { return opener.equals("Tansuo"); }
    static boolean isFromPushWar() { return opener.equals("War"); }
}
