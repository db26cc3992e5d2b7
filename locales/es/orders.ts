/*
 * Provides the Spanish texts for the order list, saved orders, order details, the cancellation
 * audit and the printed receipt. The nesting follows those areas, so a short key such as `title`
 * or `stats` can appear at more than one level with a different meaning. The object is checked
 * against the `orders` section type and joined to the others in `index.ts`.
 */
import type { PartialDictionary } from '../types';

/**
 * Receipt labels that end in a colon hold no placeholder, so their value is placed after them by
 * the caller; `tel` instead takes `{{phone}}` inside the text. Likewise `orderTitle` builds
 * "Pedido #42" from an id of 42, whereas `orderNumber` is a bare label. `keyedInFee` and
 * `cardProcessingFee` read the same in Spanish but remain separate keys, so neither can be dropped
 * without changing the lookups that use it.
 */
export default {
  title: 'Pedidos',
  reportButton: 'Reporte',
  stats: {
    revenue: 'Ingresos',
  },
  table: {
    orderId: 'ID Pedido',
  },
  row: {
    dispatch: 'Despachar',
    waitingForKitchen: 'Esperando preparación de cocina (Pendiente)',
  },
  saved: {
    title: 'Pedidos guardados',
    clearOld: 'Limpiar antiguos',
    stats: {
      saved: 'Guardados',
      totalValue: 'Valor total',
    },
  },
  toasts: {
    completedTitle: 'Pedido completado',
    completionFailedTitle: 'Error al completar',
    orderRestoredTitle: 'Pedido restaurado',
  },
  detail: {
    orderTitle: 'Pedido #{{id}}',
    orderStatus: 'Estado del pedido',
    orderType: 'Tipo de pedido',
    paymentStatus: 'Estado del pago',
    collectPayment: 'Cobrar pago',
    splitCardCash: 'Dividido (Tarjeta y Efectivo)',
    deliveryInstructions: 'Instrucciones de entrega:',
    keyedInFee: 'Cargo por procesamiento',
    cardProcessingFee: 'Cargo por procesamiento',
    restoreToCart: 'Restaurar al carrito y pagar',
    refundAndCancelOrder: 'Reembolsar y cancelar pedido',
    adminAuthTitle: 'Autorización de administrador',
    adminPasswordPlaceholder: 'Ingresa la contraseña de administrador',
    refundOrder: 'Reembolsar pedido',
    actions: {
      startPreparing: 'Iniciar preparación',
      markReady: 'Marcar listo',
      completeOrder: 'Completar pedido',
      cancelOrder: 'Cancelar pedido',
    },
  },
  audit: {
    title: 'Auditoría de cancelación',
    orderId: 'ID de pedido',
    actionRequired: 'Acción requerida',
    unpaidPayLater: 'Sin pagar / Pagar después',
    unknownError: 'Desconocido (Error)',
  },
  receipt: {
    orderReceipt: 'RECIBO DE PEDIDO',
    tel: 'Tel: {{phone}}',
    orderNumber: 'Pedido #:',
    statusPaid: 'Pagado',
    statusPending: 'Pago pendiente',
    cashReceived: 'Efectivo recibido:',
    changeBack: 'Cambio:',
    driver: 'Repartidor:',
    delivered: 'Entregado:',
    subtotal: 'Subtotal:',
    deliveryFee: 'Tarifa de envío:',
    discount: 'Descuento:',
    grandTotal: 'TOTAL:',
    thankYou: '¡Gracias por tu pedido!',
  },
} satisfies PartialDictionary['orders'];
