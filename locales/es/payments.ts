import type { PartialDictionary } from '../types';

export default {
  dueAmount: 'Monto pendiente',
  selectMethod: 'Seleccionar método de pago',
  unavailableOffline: 'No disponible sin conexión',
  payLater: 'Pagar después',
  saveOrder: 'Guardar pedido',
  partialPayment: 'Pago parcial',
  toasts: {
    stillOwe: 'Aún faltan ${{amount}}',
    paymentSuccessTitle: 'Pago exitoso',
    paymentFailedTitle: 'Error en el pago',
  },
  cash: {
    title: 'Pago en efectivo',
    quickTenderLabel: 'Billetes rápidos (Define el monto)',
    addBillsLabel: 'Sumar billetes (Toca para acumular)',
    changeToGiveBack: 'Cambio a devolver al cliente',
    exactChange: 'Cambio exacto',
    changeBreakdownLabel: 'Desglose de billetes y monedas',
    confirmAmount: 'Confirmar ${{amount}}',
    changeModalTitle: 'Devolver cambio al cliente',
    doneNextOrder: 'Listo / Siguiente pedido',
    enterAmount: 'Ingresar monto',
  },
  card: {
    title: 'Pago con terminal',
    noReaderConnected: 'Ningún lector conectado',
    amountToCharge: 'Monto a cobrar',
    cancelPayment: 'Cancelar pago',
    tapInsertSwipe: 'Acerca, inserta o desliza la tarjeta',
  },
  keyedIn: {
    title: 'Pago con tarjeta manual',
    enterAmountToCharge: 'Ingresa el monto a cobrar',
    serviceFee: 'Cargo por servicio:',
    cardProcessingFeeRate: 'Cargo por procesamiento ({{rate}}% + ${{fixed}}):',
  },
  tip: {
    postDeliveryTitle: 'Propina posentrega',
    orderSubtitle: 'Pedido #{{orderNumber}} • {{customerName}}',
    noTipOption: 'Sin propina',
    totalToCaptureLabel: 'Total a capturar:',
  },
} satisfies PartialDictionary['payments'];
