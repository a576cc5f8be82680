package com.zozereror.game;

import java.awt.image.BufferedImage;
import java.io.File;
import java.io.IOException;
import javax.imageio.ImageIO;

/** What an app has from its view: a context to draw in. */
class Screen {
    static final int WIDTH = 1280, HEIGHT = 720;

    /** An earlier one is lost. */
    static native boolean makeContext(int width, int height);
    /** After each frame. */
    static native void show();
    private static native int[] pixels(int width, int height);

    static void create() {
        if (!makeContext(WIDTH, HEIGHT)) throw new IllegalStateException("no context");
        GameView.surfaceCreated(WIDTH, HEIGHT);
    }

    static void save(String file) {
        BufferedImage picture = new BufferedImage(WIDTH, HEIGHT, BufferedImage.TYPE_INT_RGB);
        int[] pixels = pixels(WIDTH, HEIGHT);
        for (int y = 0; y < HEIGHT; ++y)
            for (int x = 0; x < WIDTH; ++x)
                picture.setRGB(x, HEIGHT - 1 - y, Integer.reverseBytes(pixels[y * WIDTH + x]) >>> 8);
        try {
            ImageIO.write(picture, "png", new File(file));
        } catch (IOException e) {
            throw new IllegalStateException(e);
        }
    }
}
