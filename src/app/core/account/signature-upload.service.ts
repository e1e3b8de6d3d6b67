/*
 * Posts a signature as a PNG file and passes on the key under which it was stored.
 * `uploadMigrationSign` only fills in the fixed prefix, the category and the order id, then leaves
 * the request and the check of the answer to `uploadSign`.
 */
import { Service, inject } from '@angular/core';
import { Observable, map, take } from 'rxjs';
import { HTTP_PATHS } from '../middleware/http-paths';
import { TransporterService } from '../middleware/transporter.service';
import { ContentType, HttpMethod } from '../tables/http';
import {
  AssetCharacteristicName,
  SignatureAssetCategory,
  SignatureAssetPrefix,
} from '../tables/product-order';

export interface SignatureUpload {
  /** The picture in Base64, without the head of a data address. */
  readonly content: string;
  /** What the signature belongs to. */
  readonly characteristic: readonly { readonly name: string; readonly value: string }[];
  /**
   * The category becomes part of the path and the prefix goes into the query; both are inserted as
   * they are, without encoding.
   */
  readonly params: { readonly prefix: SignatureAssetPrefix; readonly category: SignatureAssetCategory };
}

/** Hands signatures over to the operator; an order names them by the key that comes back. */
@Service()
export class SignatureUploadService {
  private readonly transporter = inject(TransporterService);

  uploadSign({ content, characteristic, params }: SignatureUpload): Observable<{ key: string }> {
    const { prefix, category } = params;
    return this.transporter
      .of<{ key?: string }>(HttpMethod.POST, {
        url: `${HTTP_PATHS.UPLOAD_SIGN.replace('{category}', category)}?prefix=${prefix}`,
        headers: { accept: ContentType.JSON },
        body: { contentType: ContentType.IMAGE_PNG, fileName: 'sign.png', content, characteristic },
        isForceMode: true,
      })
      .pipe(
        take(1),
        map((answer) => {
          // A null answer and a missing or empty key all become an error of the stream, so a
          // subscriber gets a usable key or a failure, never a success without a key.
          if (!answer?.key) throw new Error('The signature was not taken');
          return { key: answer.key };
        }),
      );
  }

  /**
   * The order id travels as a characteristic of the file, which ties the signature to its order.
   */
  uploadMigrationSign(orderId: string, content: string): Observable<{ key: string }> {
    return this.uploadSign({
      content,
      characteristic: [{ name: AssetCharacteristicName.ORDER_ID, value: orderId }],
      params: { prefix: SignatureAssetPrefix.MIGRATION, category: SignatureAssetCategory.MIGRATION },
    });
  }
}
