/** A red square, compressed with JPEG 2000 as scanners do. */
const scan =
  'ff4fff51002f000000000010000000100000000000000000000000100000001000000000000000000003070101070101070101' +
  'ff52000c00000001010004040001ff5c00044040ff90000a0000000000210001ff93c70c115054afdf1c80df00e014005caff49cb0ffd9'

/** A PDF with one page, which consists of that scan. */
export const scannedPdf = `%PDF-1.5
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Count 1/Kids[3 0 R]>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 16 16]/Contents 4 0 R/Resources<</XObject<</Scan 5 0 R>>>>>> endobj
4 0 obj <</Length 26>> stream
16 0 0 16 0 0 cm /Scan Do
endstream endobj
5 0 obj <</Type/XObject/Subtype/Image/Width 16/Height 16/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter[/ASCIIHexDecode/JPXDecode]/Length ${scan.length + 1}>> stream
${scan}>
endstream endobj
trailer <</Root 1 0 R>>`
