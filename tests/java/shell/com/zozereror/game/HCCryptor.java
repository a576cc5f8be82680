package com.zozereror.game;

import javax.crypto.Cipher;
import javax.crypto.spec.IvParameterSpec;
import javax.crypto.spec.SecretKeySpec;

public class HCCryptor {
    /** The cipher of all requests, on any thread: "AES/CBC/PKCS5Padding", with keys of 16 bytes. What can't be read: null, or an exception. */
    static byte[] encrypt(byte[] data, byte[] key, byte[] iv) throws Exception {
        return run(Cipher.ENCRYPT_MODE, data, key, iv);
    }

    static byte[] decrypt(byte[] data, byte[] key, byte[] iv) throws Exception {
        return run(Cipher.DECRYPT_MODE, data, key, iv);
    }

    private static byte[] run(int mode, byte[] data, byte[] key, byte[] iv) throws Exception {
        Cipher cipher = Cipher.getInstance("AES/CBC/PKCS5Padding");
        cipher.init(mode, new SecretKeySpec(key, "AES"), new IvParameterSpec(iv));
        return cipher.doFinal(data);
    }
}
