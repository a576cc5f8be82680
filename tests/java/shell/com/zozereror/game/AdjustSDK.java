package com.zozereror.game;

public class AdjustSDK {
    /** Analytics, by the tokens that the service gave out. */
    static void trackEvent(String token) { Notes.add("AdjustSDK.trackEvent", token); }
    static void trackEventContent(String token, String title, String content) {
        Notes.add("AdjustSDK.trackEventContent", token, title, content);
    }
    static void trackRevenueEvent(String token, int price) { Notes.add("AdjustSDK.trackRevenueEvent", token, price); }
}
